import OfferIcon from "@mui/icons-material/AutoAwesome";
import Button from "@mui/material/Button";
import { useMarkChanged } from "orv_ui";
import styles from "./offer.module.css";

export interface Offered {
  /** What it is and where it comes from, without a full stop. */
  readonly text: string;
  readonly value: number;
}

interface Props {
  offer: Offered | undefined;
  /** It is being looked up, and has its place already: no field may move under a finger when it comes. */
  isAwaited?: boolean;
  onUse: (value: number) => void;
}

/** Below a field of an editor: a figure from elsewhere, which one tap takes over. */
export function Offer({ offer, isAwaited = false, onUse }: Props) {
  const markChanged = useMarkChanged();
  if (!offer) return isAwaited && <p className={styles.awaited}>Looking up the county’s record…</p>;
  const use = () => {
    markChanged();
    onUse(offer.value);
  };
  return (
    <Button className={styles.offer} startIcon={<OfferIcon />} onClick={use}>
      <span>
        {offer.text}. <b>Use it</b>
      </span>
    </Button>
  );
}

import CheckIcon from "@mui/icons-material/Check";
import type { ReactNode } from "react";
import styles from "./orv_list_row.module.css";

interface Props {
  icon?: ReactNode;
  label: ReactNode;
  detail?: string | undefined;
  /** What is compared down the list, such as an amount. */
  end?: ReactNode;
  /** The one that holds now: it carries a check mark. */
  isCurrent?: boolean;
  /** The one that the Enter key takes from the search above. */
  isNext?: boolean;
  /** Stands out from the rows of the list, as an offer of another kind. */
  isOffer?: boolean;
  onPick: () => void;
}

/** One line of a list from which the user picks. */
export function OrvListRow(props: Props) {
  const { icon, label, detail, end, isCurrent = false, isNext, isOffer = false, onPick } = props;
  return (
    <button
      type="button"
      className={isOffer ? styles.offer : styles.row}
      aria-current={isCurrent || undefined}
      data-next={isNext || undefined}
      onClick={onPick}
    >
      {icon}
      <span className={styles.texts}>
        {label}
        {detail && <small>{detail}</small>}
      </span>
      {end && <b>{end}</b>}
      {isCurrent && <CheckIcon />}
    </button>
  );
}

import Button from "@mui/material/Button";
import { useAction } from "orv_ui";
import type { ReactNode } from "react";
import styles from "./home_button.module.css";

interface Props {
  icon?: ReactNode;
  /** The one that stands out among those of its tile. */
  isMain?: boolean;
  /** Does it; the user hears it when that fails. */
  onTap: () => unknown;
  children: ReactNode;
}

/** One of the things that can be done with an item, right on its tile. */
export function HomeButton({ icon, isMain = false, onTap, children }: Props) {
  const [run] = useAction("Could not save", onTap);
  return (
    <Button
      variant={isMain ? "contained" : "text"}
      className={isMain ? styles.main : styles.other}
      startIcon={icon}
      onClick={run}
    >
      {children}
    </Button>
  );
}

import InfoIcon from "@mui/icons-material/InfoOutlined";
import WarningIcon from "@mui/icons-material/WarningAmberRounded";
import Button from "@mui/material/Button";
import type { ReactNode } from "react";
import styles from "./tax_notice.module.css";

interface Props {
  tone?: "info" | "warning";
  children: ReactNode;
  /** What can be done about it. */
  action?: { readonly label: string; readonly onTap: () => void };
}

/** Says above all figures of a year what holds for them. */
export function TaxNotice({ tone = "info", children, action }: Props) {
  return (
    <div className={styles.notice} data-tone={tone} role="note">
      {tone === "warning" ? <WarningIcon /> : <InfoIcon />}
      <p>{children}</p>
      {action && (
        <Button size="small" color="inherit" onClick={action.onTap}>
          {action.label}
        </Button>
      )}
    </div>
  );
}

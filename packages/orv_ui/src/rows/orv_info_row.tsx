import Check from "@mui/icons-material/Check";
import ContentCopy from "@mui/icons-material/ContentCopy";
import ButtonBase from "@mui/material/ButtonBase";
import { copyText } from "platform";
import { useEffect, useState } from "react";
import { showSnack } from "../layers/snacks.ts";
import { FitText } from "../layout/fit_text.tsx";
import styles from "./orv_info_row.module.css";

/** A value under its name. A tap copies it. */
export function OrvInfoRow({ label, value }: { label: string; value: string }) {
  const [copies, setCopies] = useState(0);
  useEffect(() => {
    if (copies === 0) return;
    const timer = setTimeout(() => setCopies(0), 1400);
    return () => clearTimeout(timer);
  }, [copies]);

  const copy = async () => {
    if (await copyText(value)) setCopies((count) => count + 1);
    else showSnack("Could not copy");
  };
  return (
    <ButtonBase className={styles.row} focusRipple onClick={copy}>
      <span className={styles.label}>{label}</span>
      <FitText text={value} className={styles.value} />
      {copies > 0 ? (
        <Check className={styles.copied} titleAccess="Copied" />
      ) : (
        <ContentCopy className={styles.copy} titleAccess="Copy" />
      )}
    </ButtonBase>
  );
}

import Button from "@mui/material/Button";
import type { ReactNode } from "react";
import { changeLayout } from "../../widgets/change_layout.ts";
import styles from "./lock_page.module.css";

interface Props {
  icon: ReactNode;
  title: string;
  children: ReactNode;
}

/** A screen reader goes on here once the page before it, with the button that led here, is gone. */
const takeFocus = (heading: HTMLElement | null) => heading?.focus();

/** A page on the way to the sealed data: what it is about, and what to do. */
export function LockPage({ icon, title, children }: Props) {
  return (
    <div className={styles.page}>
      <div className={styles.column}>
        <span className={styles.icon}>{icon}</span>
        <h1 ref={takeFocus} tabIndex={-1}>
          {title}
        </h1>
        {children}
        <Button color="inherit" className={styles.back} onClick={() => changeLayout(false)}>
          Back to the current layout
        </Button>
      </div>
    </div>
  );
}

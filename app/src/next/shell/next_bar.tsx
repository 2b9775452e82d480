import { appName } from "../../release.ts";
import { ProfileAction } from "../../widgets/profile_action.tsx";
import { nextAccountRows } from "./next_account_rows.tsx";
import styles from "./next_bar.module.css";

/** Stays above all that the second layout shows. */
export function NextBar() {
  return (
    <header className={styles.bar}>
      <h1>{appName}</h1>
      <ProfileAction extras={nextAccountRows} onAbout={showAbout} />
    </header>
  );
}

const showAbout = async () => (await import("./next_about.tsx")).showNextAbout();

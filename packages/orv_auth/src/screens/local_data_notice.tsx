import { placeThatKeepsData } from "platform";
import styles from "./sign_in.module.css";

interface Props {
  appName: string;
  /** What keeps the data elsewhere, such as "sign in". */
  orElse?: string | undefined;
}

/** Tells those whose browser deletes what only it has. The app in the other place begins with nothing. */
export function LocalDataNotice({ appName, orElse }: Props) {
  const place = placeThatKeepsData();
  if (!place) return null;
  return (
    <p className={styles.notice}>
      Safari deletes this after 7 days without a visit. Add {appName} to your {place} before you enter
      anything
      {orElse && `, or ${orElse}`}.
    </p>
  );
}

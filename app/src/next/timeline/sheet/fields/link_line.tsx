import { type LinkStatus, LinkSymbol } from "../../bank_parts.tsx";
import styles from "./link_line.module.css";

/** How something is tied to an outside source, in a sentence. */
export function LinkLine({ status }: { status: LinkStatus | undefined }) {
  if (!status) return null;
  return (
    <p className={styles.link}>
      <LinkSymbol status={status} size={18} />
      {status.message}
    </p>
  );
}

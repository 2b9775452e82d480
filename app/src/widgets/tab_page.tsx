import { useRefresh } from "orv_ui";
import type { ReactNode } from "react";
import { CorvaneProfileAction } from "./corvane_profile_action.tsx";
import styles from "./tab_page.module.css";
import { TitleBar } from "./title_bar.tsx";

interface Props {
  /** None where the bar stands above all tabs. */
  title?: string;
  /** In the bar, before the profile. */
  actions?: ReactNode;
  /** Lies over the lower end of the content, where a thumb reaches it. */
  floating?: ReactNode;
  /** The content has the whole room to itself and scrolls by its own means. */
  fills?: boolean;
  /** Gets the content anew: a button on a desktop, pulling down on a phone. */
  onRefresh?: (() => unknown) | undefined;
  children: ReactNode;
}

/** What every tab has: a bar with its title and the profile, above what scrolls. In a low window all of it scrolls. */
export function TabPage({ title, actions, floating, fills = false, onRefresh, children }: Props) {
  const refresh = useRefresh(onRefresh);
  return (
    <div className={styles.page}>
      {title !== undefined && (
        <TitleBar title={title}>
          {refresh?.button}
          {actions}
          <CorvaneProfileAction />
        </TitleBar>
      )}
      {refresh?.mark}
      {/* The Tab key comes to it before a long list. */}
      {floating && <div className={styles.floating}>{floating}</div>}
      <div className={fills ? styles.filled : styles.content}>{children}</div>
    </div>
  );
}

import type { OrvAccountInfo } from "orv_auth";
import type { DbEngine } from "orv_db";
import { NetLog } from "orv_net";
import { Activity, memo, useLayoutEffect, useState } from "react";
import { CorvaneStore } from "../../services/corvane_store.ts";
import { ReceiptStore } from "../../services/receipt_store.ts";
import { CorvaneSession } from "../../session.ts";
import styles from "./main_shell.module.css";
import { TabBar } from "./tab_bar.tsx";
import { TabBoundary } from "./tab_boundary.tsx";
import { type Tab, tabs } from "./tabs.ts";

interface Props {
  engine: DbEngine;
  account: OrvAccountInfo | undefined;
  syncing: boolean;
}

/** The app over a loaded store: seven tabs. Each keeps its state while another one is shown. */
export function MainShell({ engine, account, syncing }: Props) {
  const [selected, setSelected] = useState(0);
  const [visited, setVisited] = useState(new Set([0]));
  const isPublished = usePublished({ engine, account, syncing });

  const select = (index: number) => {
    setSelected(index);
    setVisited((before) => new Set(before).add(index));
  };

  return (
    <div className={styles.shell}>
      <main className={styles.tabs}>
        {isPublished &&
          tabs.map((tab, index) =>
            visited.has(index) ? (
              <Activity key={tab.label} mode={index === selected ? "visible" : "hidden"}>
                <TabContent tab={tab} />
              </Activity>
            ) : null,
          )}
      </main>
      <TabBar selected={selected} onSelect={select} />
    </div>
  );
}

/** Not drawn again with the shell, on which nothing in a tab depends. */
const TabContent = memo(function TabContent({ tab: { label, Screen } }: { tab: Tab }) {
  return (
    <section className={styles.tab} aria-label={label}>
      <TabBoundary>
        <Screen />
      </TabBoundary>
    </section>
  );
});

/** Hands store and account on to everything that reads them, before the first tab is drawn. */
function usePublished({ engine, account, syncing }: Props): boolean {
  const [published, setPublished] = useState<DbEngine>();
  useLayoutEffect(() => {
    CorvaneStore.instance.attach(engine);
    ReceiptStore.instance.attach(engine);
    setPublished(engine);
  }, [engine]);
  useLayoutEffect(() => CorvaneSession.instance.update(account, syncing), [account, syncing]);
  useLayoutEffect(() => forgetUser, []);
  return published === engine;
}

/** After a sign-out the next person must not find in this tab what the last one did. */
function forgetUser(): void {
  CorvaneStore.instance.dispose();
  CorvaneSession.instance.update(undefined, false);
  NetLog.instance.clear();
}

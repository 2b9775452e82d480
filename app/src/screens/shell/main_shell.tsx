import type { DbEngine } from "orv_db";
import { NetLog } from "orv_net";
import { Activity, memo, useEffect, useLayoutEffect, useState } from "react";
import { CorvaneStore } from "../../services/corvane_store.ts";
import { ReceiptStore } from "../../services/receipt_store.ts";
import styles from "./main_shell.module.css";
import { TabBar } from "./tab_bar.tsx";
import { TabBoundary } from "./tab_boundary.tsx";
import { type Tab, tabs } from "./tabs.ts";

/** The app over a loaded store: seven tabs. Each keeps its state while another one is shown. */
export function MainShell({ engine }: { engine: DbEngine }) {
  const [selected, setSelected] = useState(0);
  const [visited, setVisited] = useState(new Set([0]));
  const isPublished = usePublished(engine);
  useEffect(runInBackground, []);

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

/** Hands the store on to everything that reads it, before the first tab is drawn. */
function usePublished(engine: DbEngine): boolean {
  const [published, setPublished] = useState<DbEngine>();
  useLayoutEffect(() => {
    CorvaneStore.instance.attach(engine);
    ReceiptStore.instance.attach(engine);
    setPublished(engine);
  }, [engine]);
  useLayoutEffect(() => forgetUser, []);
  return published === engine;
}

/** Fetched by itself, as the first screen needs none of it. */
function runInBackground(): () => void {
  const started = import("./background.ts").then(
    ({ startBackground }) => startBackground(),
    (error) => console.warn("What runs in the background could not be fetched: ", error),
  );
  return () => void started.then((stop) => stop?.());
}

/** After a sign-out the next person must not find in this tab what the last one did. */
function forgetUser(): void {
  CorvaneStore.instance.dispose();
  NetLog.instance.clear();
}

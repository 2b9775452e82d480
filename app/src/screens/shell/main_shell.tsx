import type { DbEngine } from "orv_db";
import { NetLog } from "orv_net";
import { type ReactNode, useEffect, useLayoutEffect, useState } from "react";
import { CorvaneStore } from "../../services/corvane_store.ts";
import { ReceiptStore } from "../../services/receipt_store.ts";
import { TabbedShell } from "./tabbed_shell.tsx";
import { tabs } from "./tabs.ts";
import { untilFetched } from "./until_fetched.ts";

interface Props {
  engine: DbEngine;
  /** Stands in place of the seven tabs. */
  children?: ReactNode;
}

/** The app over a loaded store: the tabs, and what goes on whatever is shown. */
export function MainShell({ engine, children = <TabbedShell tabs={tabs} /> }: Props) {
  const isPublished = usePublished(engine);
  useEffect(runInBackground, []);
  return isPublished && children;
}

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
  let isOver = false;
  const started = untilFetched(
    () => import("./background.ts"),
    (error) => console.warn("What runs in the background could not be fetched: ", error),
  ).then(({ startBackground }) => (isOver ? undefined : startBackground()));
  return () => {
    isOver = true;
    void started.then((stop) => stop?.());
  };
}

/** After a sign-out the next person must not find in this tab what the last one did. */
function forgetUser(): void {
  CorvaneStore.instance.dispose();
  NetLog.instance.clear();
}

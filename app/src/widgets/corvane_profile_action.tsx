import { OrvAccountMenu } from "orv_ui";
import { useListened } from "platform/react";
import { corvaneGate } from "../auth/corvane_gate.ts";
import { CorvaneSession } from "../session.ts";
import { accountRows } from "./account_rows.ts";

/** The user's picture at the end of a bar, and the menu behind it. */
export function CorvaneProfileAction() {
  const account = useListened(CorvaneSession.instance, (session) => session.account);
  const syncing = useListened(CorvaneSession.instance, (session) => session.syncing);
  const extras = useListened(accountRows, ({ value }) => value);
  return (
    <OrvAccountMenu
      displayName={account?.displayName}
      email={account?.email}
      photoUrl={account?.photoUrl}
      signedIn={account !== undefined}
      syncing={syncing}
      connectingNow={corvaneGate.connectingNow}
      extras={extras}
      onAction={(action) => actions[action]()}
    />
  );
}

const actions = {
  about: async () => (await import("./corvane_about_dialog.tsx")).showAboutDialog(),
  signIn: () => corvaneGate.signIn(),
  signOut: () => corvaneGate.signOut(),
};

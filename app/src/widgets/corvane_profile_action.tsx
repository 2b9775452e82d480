import { useListened } from "platform/react";
import { memo } from "react";
import { accountRows } from "./account_rows.ts";
import { ProfileAction } from "./profile_action.tsx";

/** The account menu of the first layout. */
export const CorvaneProfileAction = memo(function CorvaneProfileAction() {
  const extras = useListened(accountRows, ({ value }) => value);
  return <ProfileAction extras={extras} onAbout={showAbout} />;
});

const showAbout = async () => (await import("./corvane_about_dialog.tsx")).showAboutDialog();

import { appName } from "../../release.ts";
import { ProfileAction } from "../../widgets/profile_action.tsx";
import { TitleBar } from "../../widgets/title_bar.tsx";
import { nextAccountRows } from "./next_account_rows.tsx";

/** Stays above all that the second layout shows. */
export function NextBar() {
  return (
    <TitleBar title={appName}>
      <ProfileAction extras={nextAccountRows} onAbout={showAbout} />
    </TitleBar>
  );
}

const showAbout = async () => (await import("./next_about.tsx")).showNextAbout();

import CardIcon from "@mui/icons-material/CreditCardRounded";
import { OrvDbAboutSection } from "orv_db/ui";
import { OrvAboutDialog } from "orv_ui";
import { OrvUpdateRow } from "orv_update/ui";
import { appName, release } from "../release.ts";
import { CorvaneStore } from "../services/corvane_store.ts";
import { CorvaneSession } from "../session.ts";
import { LayoutSwitchRow } from "./layout_switch_row.tsx";

/** What is running, for whom, and the way behind the scenes of the store. */
export function showAboutDialog(): Promise<void> {
  const { account } = CorvaneSession.instance;
  const { engine } = CorvaneStore.instance;
  return OrvAboutDialog.show({
    icon: <CardIcon />,
    appName,
    version: release.version,
    releasedText: release.formattedReleasedAt,
    displayName: account?.displayName,
    email: account?.email,
    photoUrl: account?.photoUrl,
    extras: engine && (
      <OrvDbAboutSection engine={engine}>
        <LayoutSwitchRow toNew />
        <OrvUpdateRow />
      </OrvDbAboutSection>
    ),
  });
}

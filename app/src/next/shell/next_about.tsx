import CardIcon from "@mui/icons-material/CreditCardRounded";
import { OrvDbAboutSection } from "orv_db/ui";
import { OrvAboutDialog, OrvActionList } from "orv_ui";
import { OrvUpdateRow } from "orv_update/ui";
import { appName, release } from "../../release.ts";
import { CorvaneSession } from "../../session.ts";
import { LayoutSwitchRow } from "../../widgets/layout_switch_row.tsx";
import { NextStore } from "../store/next_store.ts";

/** What is running, and the way behind the scenes of the sealed store; back to the first layout in any case. */
export function showNextAbout(): Promise<void> {
  const { account } = CorvaneSession.instance;
  const { engine } = NextStore.instance;
  return OrvAboutDialog.show({
    icon: <CardIcon />,
    appName,
    version: release.version,
    releasedText: release.formattedReleasedAt,
    displayName: account?.displayName,
    email: account?.email,
    photoUrl: account?.photoUrl,
    extras: engine ? (
      <OrvDbAboutSection engine={engine}>
        <LayoutSwitchRow toNew={false} />
        <OrvUpdateRow />
      </OrvDbAboutSection>
    ) : (
      <OrvActionList>
        <LayoutSwitchRow toNew={false} />
      </OrvActionList>
    ),
  });
}

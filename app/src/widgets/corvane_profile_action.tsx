import CatalogIcon from "@mui/icons-material/MenuBookOutlined";
import { type OrvAccountExtra, OrvAccountMenu } from "orv_ui";
import { groupDigits } from "platform";
import { useListened } from "platform/react";
import { corvaneGate } from "../auth/corvane_gate.ts";
import { CardCatalog } from "../catalog/index.ts";
import { asMoment, Formats } from "../models/index.ts";
import { CorvaneSession } from "../session.ts";

/** The user's picture at the end of a bar, and the menu behind it. */
export function CorvaneProfileAction() {
  const account = useListened(CorvaneSession.instance, (session) => session.account);
  const syncing = useListened(CorvaneSession.instance, (session) => session.syncing);
  const catalogDetail = useListened(CardCatalog.instance, detailOf);
  const catalogRow: OrvAccountExtra = {
    icon: <CatalogIcon />,
    title: "Card catalog",
    detail: catalogDetail,
    onTap: async () => (await import("../screens/catalog/catalog_screen.tsx")).showCatalogScreen(),
  };
  return (
    <OrvAccountMenu
      displayName={account?.displayName}
      email={account?.email}
      photoUrl={account?.photoUrl}
      signedIn={account !== undefined}
      syncing={syncing}
      connectingNow={corvaneGate.connectingNow}
      extras={[catalogRow]}
      onAction={(action) => actions[action]()}
    />
  );
}

/** 63 cards · 5 Mar 2026 */
function detailOf({ length, generatedAt }: CardCatalog): string {
  const publishedAt = asMoment(generatedAt);
  return [`${groupDigits(`${length}`)} cards`, publishedAt && Formats.day(publishedAt)]
    .filter(Boolean)
    .join(" · ");
}

const actions = {
  about: async () => (await import("./corvane_about_dialog.tsx")).showAboutDialog(),
  signIn: () => corvaneGate.signIn(),
  signOut: () => corvaneGate.signOut(),
};

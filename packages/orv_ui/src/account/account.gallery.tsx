import BankIcon from "@mui/icons-material/AccountBalance";
import CardIcon from "@mui/icons-material/CreditCard";
import CatalogIcon from "@mui/icons-material/MenuBook";
import Button from "@mui/material/Button";
import { ValueNotifier } from "platform";
import { Specimen } from "../gallery/specimen.tsx";
import { showSnack } from "../layers/snacks.ts";
import { OrvActionList } from "../rows/orv_action_list.tsx";
import { OrvActionRow } from "../rows/orv_action_row.tsx";
import { OrvAboutDialog } from "./orv_about_dialog.tsx";
import { OrvAccountMenu } from "./orv_account_menu.tsx";
import { OrvProfileSection } from "./orv_profile_section.tsx";

const [idle, connecting] = [new ValueNotifier(false), new ValueNotifier(true)];
const extras = [
  { icon: <BankIcon />, title: "Monarch", detail: "Not connected", onTap: () => showSnack("Monarch") },
  {
    icon: <CatalogIcon />,
    title: "Card catalog",
    detail: "412 cards · Mar 5, 2026",
    onTap: () => showSnack("Catalog"),
  },
];
const menu = { connectingNow: idle, extras, signedIn: true, syncing: true, onAction: showSnack };
const photoUrl =
  "data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 4 4'><rect width='4' height='4' fill='teal'/><circle cx='2' cy='3.5' r='2' fill='white'/><circle cx='2' cy='1.5' r='.8' fill='pink'/></svg>";
const ana = { displayName: "Ana Lindqvist", email: "ana@example.com", photoUrl };
const long = {
  displayName: "Wilhelmina Featherstonehaugh-Montgomery the Younger",
  email: "wilhelmina.featherstonehaugh-montgomery@accounting.example.com",
};
const release = {
  icon: <CardIcon />,
  appName: "Corvane",
  version: "26.12.15.0",
  releasedText: "December 15, 2026 at 4:53 PM",
};
const rows = (
  <OrvActionList>
    <OrvActionRow icon={<CatalogIcon />} title="Edit History" chevron onTap={() => showSnack("History")} />
  </OrvActionList>
);

export default function Account() {
  return (
    <>
      <Specimen name="Syncing">
        <OrvAccountMenu {...menu} {...ana} />
      </Specimen>
      <Specimen name="Syncing, long name, picture that is gone">
        <OrvAccountMenu {...menu} {...long} photoUrl="/gone.png" />
      </Specimen>
      <Specimen name="Connecting">
        <OrvAccountMenu {...menu} {...ana} syncing={false} connectingNow={connecting} />
      </Specimen>
      <Specimen name="Signed in, not syncing">
        <OrvAccountMenu {...menu} {...ana} syncing={false} />
      </Specimen>
      <Specimen name="Local mode">
        <OrvAccountMenu {...menu} signedIn={false} syncing={false} />
      </Specimen>
      <Specimen name="Local mode, without a way to sign in">
        <OrvAccountMenu {...menu} signedIn={false} canSignIn={false} syncing={false} />
      </Specimen>
      <Specimen name="Profiles">
        <OrvProfileSection {...ana} />
        <OrvProfileSection {...long} />
        <OrvProfileSection />
      </Specimen>
      <Specimen name="About">
        <Button onClick={() => OrvAboutDialog.show({ ...release, ...ana, extras: rows })}>Signed in</Button>
        <Button onClick={() => OrvAboutDialog.show(release)}>Local mode</Button>
      </Specimen>
    </>
  );
}

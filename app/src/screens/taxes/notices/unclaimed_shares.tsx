import { pickOption, useAction } from "orv_ui";
import { PersonalHome, type RentalProperty, type Taxpayer } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { shareText } from "../../../tax/index.ts";
import { unclaimedIn } from "../../../tax/person/index.ts";
import { showDone } from "../../../widgets/show_done.ts";
import type { TaxPageProps } from "../tax_page_props.ts";
import { TaxNotice } from "./tax_notice.tsx";

type Property = PersonalHome | RentalProperty;

/** Asks whose the part of a home or rental is that nobody is said to own. It may be somebody's who isn't known here. */
export function UnclaimedShares({ person, year }: TaxPageProps) {
  const { taxpayer } = person;
  const [ask] = useAction("Could not save", askWhose);
  if (!taxpayer) return null;
  return unclaimedIn(person, year).map((property) => (
    <TaxNotice
      key={property.id}
      tone="warning"
      action={{ label: "Say whose", onTap: () => ask(property, taxpayer) }}
    >
      Nobody is said to own {shareText(property.share)} of {property.name}, so it counts for nobody yet.
    </TaxNotice>
  ));
}

async function askWhose(property: Property, { id, name }: Taxpayer): Promise<void> {
  const choice = await pickOption({
    title: `Who owns this ${shareText(property.share)} of ${property.name}?`,
    value: undefined,
    options: [
      { value: property.ownershipPercent ?? 100, label: name },
      { value: 0, label: "Somebody else", detail: "Then it doesn't count here" },
    ],
  });
  if (!choice) return;
  const store = CorvaneStore.instance;
  const withShare = <P extends Property>(it: P) =>
    it.copyWith({ shares: { ...it.shares, [id]: choice.value } }) as P;
  const step =
    property instanceof PersonalHome
      ? await store.editHome(property.id, withShare)
      : await store.editRental(property.id, withShare);
  showDone(`${property.name} ${choice.value > 0 ? "counts" : "doesn't count"} for ${name}`, step);
}

import { now } from "platform";
import { CardId, RentalProperty } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import type { Step } from "../../../services/store/step.ts";
import { shownPerson } from "../../../tax/person/index.ts";
import { mortgageAccount, propertyAccount } from "./businesses.ts";
import { showRentalEditor } from "./editors/rental_editor.tsx";

/** A new rental with what Monarch knows of its business. Nothing is stored yet. */
export function seedRental(businessId?: string, name = ""): RentalProperty {
  const person = shownPerson();
  const property = businessId === undefined ? undefined : propertyAccount(person, businessId);
  return new RentalProperty({
    id: CardId.create(),
    name: property?.name ?? name,
    state: person.addresses[0]?.state ?? "",
    monarchBusinessId: businessId,
    monarchPropertyAccountId: property?.id,
    monarchMortgageAccountId: businessId === undefined ? undefined : mortgageAccount(person, businessId)?.id,
    addedAt: now(),
  });
}

/** Opens the editor with a rental for a business of Monarch's. */
export const addRentalFromBusiness = (businessId: string, name: string): Promise<void> =>
  showRentalEditor(seedRental(businessId, name), { isNew: true });

/** Puts all that a business earns and spends on a rental. The accounts that the rental has already stay its own. */
export function linkRentalToBusiness({ id }: RentalProperty, businessId: string): Promise<Step> {
  const person = shownPerson();
  const [property, mortgage] = [propertyAccount(person, businessId), mortgageAccount(person, businessId)];
  return CorvaneStore.instance.editRental(id, (rental) =>
    rental.copyWith({
      monarchBusinessId: businessId,
      monarchPropertyAccountId: rental.monarchPropertyAccountId ?? property?.id,
      monarchMortgageAccountId: rental.monarchMortgageAccountId ?? mortgage?.id,
    }),
  );
}

import type { DraftOp } from "orv_db";
import { rising, type SortOrder, sorted } from "platform";
import { CorvaneDb } from "../../db/corvane_db.ts";
import {
  PersonalHome,
  RentalProperty,
  RentalYear,
  rentalYearId,
  type Taxpayer,
  TaxTxnMark,
} from "../../models/index.ts";
import { byKey } from "./by_key.ts";
import { IncomeStore } from "./income_store.ts";
import { isVisibleTo, type SharedProperty, seenBy, storedAfterEditBy } from "./shared_property.ts";
import type { Step } from "./step.ts";
import type { RecordType } from "./store_records.ts";

/** Homes and rentals as the person whose taxes are shown sees them. */
export abstract class PropertyStore extends IncomeStore {
  /** Oldest first. */
  get homes(): readonly PersonalHome[] {
    return this.#visible(PersonalHome, homes);
  }

  saveHome(home: PersonalHome, shown: PersonalHome | undefined): Promise<Step> {
    return this.write(this.#saving(CorvaneDb.homeRoute(home.id), PersonalHome, home, shown));
  }

  deleteHome(id: string): Promise<Step> {
    return this.write(this.removing(CorvaneDb.homeRoute(id)));
  }

  /** By name. */
  get rentals(): readonly RentalProperty[] {
    return this.#visible(RentalProperty, rentals);
  }

  saveRental(rental: RentalProperty, shown: RentalProperty | undefined): Promise<Step> {
    return this.write(this.#saving(CorvaneDb.rentalRoute(rental.id), RentalProperty, rental, shown));
  }

  /** Its years go with it. */
  deleteRental(id: string): Promise<Step> {
    return this.write(this.#deletingRental(id));
  }

  *#deletingRental(id: string): Iterable<DraftOp> {
    const years = this.records.all(RentalYear).filter((year) => year.propertyId === id);
    yield* this.removing(
      ...years.map((year) => CorvaneDb.rentalYearRoute(year.id)),
      CorvaneDb.rentalRoute(id),
    );
  }

  rentalYear(rentalId: string, year: number): RentalYear | undefined {
    return this.get(CorvaneDb.rentalYearRoute(rentalYearId(rentalId, year)), RentalYear);
  }

  /** By `rentalYearId`. */
  get rentalYears(): ReadonlyMap<string, RentalYear> {
    return this.records.view(rentalYears, this.records.all(RentalYear));
  }

  saveRentalYear(year: RentalYear, shown: RentalYear | undefined): Promise<Step> {
    return this.write(this.saving(CorvaneDb.rentalYearRoute(year.id), year, shown));
  }

  /** By transaction id. */
  get taxMarks(): ReadonlyMap<string, TaxTxnMark> {
    return this.records.view(taxMarks, this.records.all(TaxTxnMark));
  }

  saveTaxMark(mark: TaxTxnMark, shown: TaxTxnMark | undefined): Promise<Step> {
    return this.write(this.saving(CorvaneDb.taxMarkRoute(mark.txnId), mark, shown));
  }

  deleteTaxMark(txnId: string): Promise<Step> {
    return this.write(this.removing(CorvaneDb.taxMarkRoute(txnId)));
  }

  #visible<P extends SharedProperty>(type: RecordType<P>, listed: Listed<P>): readonly P[] {
    const { records, taxpayers } = this;
    const id = this.taxpayer?.id;
    return records.view(listed, records.all(type), taxpayers, id, records.view(seenBy, id));
  }

  /** Both what is wanted and what was shown are as the person sees it, so only their difference counts. */
  *#saving<P extends SharedProperty>(
    route: string,
    type: RecordType<P>,
    property: P,
    shown: P | undefined,
  ): Iterable<DraftOp> {
    const id = this.writingFor;
    const now = this.get(route, type);
    const stored = (seen: P) => (id === undefined ? seen : storedAfterEditBy(id, seen, now));
    yield* this.saving(route, stored(property), shown && stored(shown));
  }
}

type Listed<P> = (
  properties: readonly P[],
  taxpayers: readonly Taxpayer[],
  id: string | undefined,
  seen: ReturnType<typeof seenBy>,
) => readonly P[];

const visible =
  <P extends SharedProperty>(order: SortOrder<P>): Listed<P> =>
  (properties, taxpayers, id, seen) =>
    sorted(properties.filter(isVisibleTo(id, taxpayers)).map(seen<P>), order);

const homes = visible<PersonalHome>(rising((home) => home.addedAt.toString()));
const rentals = visible<RentalProperty>(rising((rental) => rental.name.toLowerCase()));
const rentalYears = byKey<RentalYear, "id">("id");
const taxMarks = byKey<TaxTxnMark, "txnId">("txnId");

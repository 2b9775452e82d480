import { rising, sorted } from "platform";
import { CorvaneDb } from "../../db/corvane_db.ts";
import { PersonalHome, RentalProperty, RentalYear, rentalYearId, TaxTxnMark } from "../../models/index.ts";
import { byKey } from "./by_key.ts";
import { IncomeStore } from "./income_store.ts";
import { oncePerRecord } from "./once_per_record.ts";
import { asSeenBy, isVisibleTo, type SharedProperty, storedAfterEditBy } from "./shared_property.ts";
import type { RecordType } from "./store_records.ts";

/** Homes and rentals as the person whose taxes are shown sees them. */
export abstract class PropertyStore extends IncomeStore {
  /** Oldest first. */
  get homes(): readonly PersonalHome[] {
    return this.records.view("homes", [this.#visible(PersonalHome)], (homes) =>
      sorted(
        homes,
        rising((home) => home.addedAt.toString()),
      ),
    );
  }

  saveHome(home: PersonalHome): Promise<void> {
    return this.#save(CorvaneDb.homeRoute(home.id), PersonalHome, home);
  }

  deleteHome(id: string): Promise<void> {
    return this.remove(CorvaneDb.homeRoute(id));
  }

  /** By name. */
  get rentals(): readonly RentalProperty[] {
    return this.records.view("rentals", [this.#visible(RentalProperty)], (rentals) =>
      sorted(
        rentals,
        rising((rental) => rental.name.toLowerCase()),
      ),
    );
  }

  saveRental(rental: RentalProperty): Promise<void> {
    return this.#save(CorvaneDb.rentalRoute(rental.id), RentalProperty, rental);
  }

  /** Its years go with it. */
  deleteRental(id: string): Promise<void> {
    return this.together((store) => {
      const years = store.records.all(RentalYear).filter((year) => year.propertyId === id);
      return [
        ...years.map((year) => store.remove(CorvaneDb.rentalYearRoute(year.id))),
        store.remove(CorvaneDb.rentalRoute(id)),
      ];
    });
  }

  rentalYear(rentalId: string, year: number): RentalYear | undefined {
    return this.get(CorvaneDb.rentalYearRoute(rentalYearId(rentalId, year)), RentalYear);
  }

  saveRentalYear(year: RentalYear): Promise<void> {
    return this.write(CorvaneDb.rentalYearRoute(year.id), year);
  }

  /** By transaction id. */
  get taxMarks(): ReadonlyMap<string, TaxTxnMark> {
    return this.records.view("taxMarks", [this.records.all(TaxTxnMark)], byKey("txnId"));
  }

  saveTaxMark(mark: TaxTxnMark): Promise<void> {
    return this.write(CorvaneDb.taxMarkRoute(mark.txnId), mark);
  }

  deleteTaxMark(txnId: string): Promise<void> {
    return this.remove(CorvaneDb.taxMarkRoute(txnId));
  }

  #visible<P extends SharedProperty>(type: RecordType<P>): readonly P[] {
    const { records, taxpayers } = this;
    const id = this.taxpayer?.id;
    const seen = records.view(`${type.recordType} seen`, [id], (by) =>
      oncePerRecord((property: P) => (by === undefined ? property : asSeenBy(by, property))),
    );
    return records.view(`${type.recordType} visible`, [records.all(type), taxpayers, seen], (properties) =>
      properties.filter(isVisibleTo(id, taxpayers)).map(seen),
    );
  }

  async #save<P extends SharedProperty>(route: string, type: RecordType<P>, property: P): Promise<void> {
    const id = this.taxpayer?.id;
    const stored = id === undefined ? property : storedAfterEditBy(id, property, this.get(route, type));
    await this.write(route, stored);
  }
}

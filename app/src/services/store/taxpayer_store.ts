import type { DataModel } from "orv_db";
import { rising, type SortOrder, sorted } from "platform";
import { CorvaneDb } from "../../db/corvane_db.ts";
import { TaxProfile, Taxpayer, TaxYear } from "../../models/index.ts";
import { HomeFeedStore } from "./home_feed_store.ts";
import { homeFigures, isSameFigures, otherFigures, withHomesOf } from "./home_figures.ts";
import type { RecordType } from "./store_records.ts";

interface Owned extends DataModel {
  /** Unset for the household. */
  readonly taxpayerId?: string;
}

/** Whose taxes are shown, and that person's profile and years. */
export abstract class TaxpayerStore extends HomeFeedStore {
  /** The further people of the household, by name. */
  get taxpayers(): readonly Taxpayer[] {
    return this.records.view("taxpayers", [this.records.all(Taxpayer)], (taxpayers) =>
      sorted(
        taxpayers,
        rising((taxpayer) => taxpayer.name.toLowerCase()),
      ),
    );
  }

  /** Whose taxes are shown; none for the household, also when the chosen person has been removed elsewhere. */
  get taxpayer(): Taxpayer | undefined {
    const id = this.records.chosenTaxpayer;
    return id === undefined ? undefined : this.get(CorvaneDb.taxpayerRoute(id), Taxpayer);
  }

  setTaxpayer(id: string | undefined): void {
    this.records.chosenTaxpayer = id;
  }

  saveTaxpayer(taxpayer: Taxpayer): Promise<void> {
    return this.write(CorvaneDb.taxpayerRoute(taxpayer.id), taxpayer);
  }

  /** Everything that is theirs alone goes with them; homes and rentals stay. */
  async deleteTaxpayer(id: string): Promise<void> {
    const isTheirs = (route: string, record: Owned) =>
      record.taxpayerId === id ||
      route === CorvaneDb.taxProfileRoute(id) ||
      (record instanceof TaxYear && route === CorvaneDb.taxYearRoute(record.year, id));
    await this.together((store) => {
      const theirs = [...(store.engine?.data ?? [])].filter(([route, record]) => isTheirs(route, record));
      return [...theirs.map(([route]) => route), CorvaneDb.taxpayerRoute(id)].map((route) =>
        store.remove(route),
      );
    });
    if (this.records.chosenTaxpayer === id) this.setTaxpayer(undefined);
  }

  get taxProfile(): TaxProfile | undefined {
    return this.get(CorvaneDb.taxProfileRoute(this.taxpayer?.id), TaxProfile);
  }

  saveTaxProfile(profile: TaxProfile): Promise<void> {
    return this.write(CorvaneDb.taxProfileRoute(this.taxpayer?.id), profile);
  }

  /** A taxpayer's year carries the household's figures of its homes. */
  taxYear(year: number): TaxYear | undefined {
    const household = this.get(CorvaneDb.taxYearRoute(year), TaxYear);
    if (!this.taxpayer) return household;
    const own = this.get(CorvaneDb.taxYearRoute(year, this.taxpayer.id), TaxYear);
    return this.records.view(`taxYear ${year}`, [own, household], withHomesOf);
  }

  /** What a taxpayer changes in the figures of homes is changed in the household's year. */
  async saveTaxYear(year: TaxYear): Promise<void> {
    const route = CorvaneDb.taxYearRoute(year.year);
    if (!this.taxpayer) return this.write(route, year);
    const ownRoute = CorvaneDb.taxYearRoute(year.year, this.taxpayer.id);
    const homes = homeFigures(year.amounts);
    await this.together((store) => {
      const household = store.get(route, TaxYear);
      const own = store.write(ownRoute, year.copyWith({ amounts: otherFigures(year.amounts) }));
      if (isSameFigures(homes, homeFigures(household?.amounts))) return [own];
      const { updatedAt } = year;
      const amounts = { ...otherFigures(household?.amounts), ...homes };
      const changed = household ?? new TaxYear({ year: year.year, amounts, updatedAt });
      return [own, store.write(route, changed.copyWith({ amounts, updatedAt }))];
    });
  }

  /** The records of a type that belong to the person whose taxes are shown. */
  protected own<T extends Owned>(type: RecordType<T>, ...orders: SortOrder<T>[]): readonly T[] {
    return this.records.view(
      `own ${type.recordType}`,
      [this.records.all(type), this.taxpayer?.id],
      (records, id) =>
        sorted(
          records.filter((record) => record.taxpayerId === id),
          ...orders,
        ),
    );
  }

  /** Saves a record for the person whose taxes are shown, unless it is someone's already. */
  protected async writeOwn(route: string, record: Owned): Promise<void> {
    const taxpayerId = record.taxpayerId ?? this.taxpayer?.id ?? null;
    await this.write(route, record.copyWithJson({ taxpayerId }));
  }
}

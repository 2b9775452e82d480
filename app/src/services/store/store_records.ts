import type { DataModel, DbEngine } from "orv_db";
import { ChangeNotifier, sameMembers } from "platform";

/** For how many milliseconds the records must be quiet before listeners hear of a change. */
export const quiet = 60;

/** A record's class. */
export interface RecordType<T extends DataModel> {
  new (values: never): T;
  readonly recordType: string;
}

interface View {
  readonly sources: readonly unknown[];
  readonly value: unknown;
}

/**
 * The engine's records by type, and everything that has been worked out from them. A list or view stays
 * the same object until a record in it changes, so whoever keeps work by identity keeps it.
 */
export class StoreRecords extends ChangeNotifier {
  #engine: DbEngine | undefined;
  #stopListening: (() => void) | undefined;
  #timer: ReturnType<typeof setTimeout> | undefined;
  readonly #views = new Map<string, View>();
  #chosenTaxpayer: string | undefined;

  get engine(): DbEngine | undefined {
    return this.#engine;
  }

  attach(engine: DbEngine): void {
    if (engine === this.#engine) return;
    this.detach();
    this.#engine = engine;
    let heard = engine.recordsVersion;
    this.#stopListening = engine.listen(() => {
      if (engine.recordsVersion === heard) return;
      heard = engine.recordsVersion;
      this.#notifyWhenQuiet();
    });
    this.notify();
  }

  detach(): void {
    this.#stopListening?.();
    clearTimeout(this.#timer);
    this.#engine = undefined;
    this.#views.clear();
  }

  #notifyWhenQuiet(): void {
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => this.notify(), quiet);
  }

  /** Whose taxes are shown: a `Taxpayer`'s id, or none for the household. Never stored. */
  get chosenTaxpayer(): string | undefined {
    return this.#chosenTaxpayer;
  }

  set chosenTaxpayer(id: string | undefined) {
    if (id === this.#chosenTaxpayer) return;
    this.#chosenTaxpayer = id;
    this.notify();
  }

  /** Every record of a type, in stored order. */
  all<T extends DataModel>(type: RecordType<T>): readonly T[] {
    const isOfType = (record: DataModel): record is T => record instanceof type;
    return this.view(type.recordType, [this.#engine, this.#engine?.versionOf(type)], (engine) =>
      [...(engine?.data.values() ?? [])].filter(isOfType),
    );
  }

  /** What `build` makes of the sources, made again only when one of them is another object. */
  view<S extends readonly unknown[], T>(name: string, sources: [...S], build: (...sources: [...S]) => T): T {
    const kept = this.#views.get(name);
    if (kept && sameMembers(kept.sources, sources)) return kept.value as T;
    const value = build(...sources);
    this.#views.set(name, { sources, value });
    return value;
  }
}

import { type DataModel, type DbEngine, type DbWriter, type JsonObject, StoreClosedError } from "orv_db";
import { ChangeNotifier } from "platform";
import { CorvaneDb } from "../../db/corvane_db.ts";
import { changedFields } from "./changed_fields.ts";
import { type RecordType, StoreRecords } from "./store_records.ts";

/**
 * How the store reads and writes one record. A store made for a writer shares everything with the store
 * that it came from; only its changes go through that writer, into its transaction or past undo.
 */
export abstract class StoreBase extends ChangeNotifier {
  protected readonly records: StoreRecords;
  readonly #writer: DbWriter | undefined;
  override readonly listen: ChangeNotifier["listen"];

  constructor(records = new StoreRecords(), writer?: DbWriter) {
    super();
    this.records = records;
    this.listen = records.listen;
    this.#writer = writer;
  }

  override get version(): number {
    return this.records.version;
  }

  override get hasListeners(): boolean {
    return this.records.hasListeners;
  }

  /** The attached engine; without one every read is empty and every write fails. */
  get engine(): DbEngine | undefined {
    return this.records.engine;
  }

  attach(engine: DbEngine): void {
    this.records.attach(engine);
  }

  dispose(): void {
    this.records.detach();
  }

  /** Where changes go: to the writer that the store was made for, else to the engine itself. */
  get #target(): DbWriter {
    const target = this.#writer ?? this.engine;
    if (!target) throw new StoreClosedError("disposed"); // nothing may seem saved that isn't
    return target;
  }

  /** The same store, writing through the given writer. */
  protected through(writer: DbWriter): this {
    const Store = this.constructor as new (records: StoreRecords, writer: DbWriter) => this;
    return new Store(this.records, writer);
  }

  protected get<T extends DataModel>(route: string, type: RecordType<T>): T | undefined {
    return this.engine?.getModel(route, type);
  }

  /**
   * An editor also hands on what it has `shown`: what the user left alone then keeps the value that it
   * has by now, and a record that is gone stays gone.
   */
  protected async write(route: string, record: DataModel, shown?: DataModel): Promise<void> {
    const target = this.#target;
    const payload = shown ? this.#edited(route, record, shown).toJson() : record.toJson();
    await target.apply({ type: "overwrite", route, payload });
  }

  #edited(route: string, record: DataModel, shown: DataModel): DataModel {
    const current = this.engine?.data.get(route);
    if (current) return current.copyWithJson(changedFields(shown, record));
    const kind = CorvaneDb.routeLabel(route.split("/")[0]!);
    throw new Error(`This ${kind} was deleted in another tab or on another device.`);
  }

  /** Changes some fields of a record as it is now; of one that is gone, nothing. */
  protected async patch(route: string, changes: JsonObject): Promise<void> {
    const record = this.engine?.data.get(route);
    if (record) await this.write(route, record.copyWithJson(changes));
  }

  protected async remove(route: string): Promise<void> {
    await this.#target.apply({ type: "delete", route, payload: {} });
  }

  /**
   * Several writes as one step of undo. They begin at the same moment, and so reach the disk as one: nothing can
   * leave half of them.
   */
  protected async together(change: (store: this) => readonly Promise<void>[]): Promise<void> {
    await this.#target.runTransaction((writer) => Promise.all(change(this.through(writer))));
  }
}

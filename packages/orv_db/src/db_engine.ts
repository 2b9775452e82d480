import { ChangeNotifier, now, writeMoment } from "platform";
import { type DbWriter, StepWriter } from "./db_writer.ts";
import { DeviceLog } from "./device_log.ts";
import { checkedResult } from "./draft_check.ts";
import type { ModelRegistry } from "./model/model_registry.ts";
import type { DraftOp, Op } from "./model/op.ts";
import type { DataModel } from "./model/record.ts";
import { OpHistory } from "./op_history.ts";
import type { ModelType } from "./records.ts";
import { Replica } from "./replica.ts";
import type { SharedStorage } from "./storage/storage.ts";
import type { StoreEnd } from "./store_closed_error.ts";
import { type RouteChange, type UndoStep, UndoSteps, withoutChange } from "./undo_steps.ts";

export interface DbEngineOptions {
  /** The id under which this tab writes, from `DeviceIdentity.resolve`. */
  readonly device: string;
  readonly storage: SharedStorage;
  readonly registry: ModelRegistry;
}

/** The live engine of each store and writer in this tab: a new one ends the one before. */
const live = new Map<string, DbEngine>();

/**
 * The records of the app: every change is logged, kept on the device, merged with those of other tabs and
 * devices, and can be undone. README.md tells the laws that it keeps. Listeners are told when records
 * change and when the state of syncing does; `recordsVersion` tells the two apart.
 */
export class DbEngine extends ChangeNotifier implements DbWriter {
  readonly device: string;
  /** Names this run of the app in everything that it writes. */
  readonly session = crypto.randomUUID();
  readonly stepId = undefined;
  readonly #storage: SharedStorage;
  readonly #replica: Replica;
  readonly #log: DeviceLog;
  readonly #history = new OpHistory();
  readonly #undo = new UndoSteps();
  #openTransactions = 0;
  #stopListening: (() => void) | undefined;
  #startTotalOps = 0;

  constructor({ device, storage, registry }: DbEngineOptions) {
    super();
    this.device = device;
    this.#storage = storage;
    this.#replica = new Replica(registry);
    this.#log = new DeviceLog(device, storage, this.#replica, (ops) => this.#onStored(ops));
  }

  /** All records that this build can read, by their route. Never copied: it changes with the store. */
  get data(): ReadonlyMap<string, DataModel> {
    return this.#replica.records.shown;
  }

  getModel<T extends DataModel>(route: string, type: ModelType<T>): T | undefined {
    const record = this.data.get(route);
    return record instanceof type ? record : undefined;
  }

  /** Rises only when a record changes, while `version` rises with every notice. */
  get recordsVersion(): number {
    return this.#replica.records.version;
  }

  /** The `recordsVersion` at which a record of this type last changed, came or went. */
  versionOf(type: ModelType): number {
    return this.#replica.records.versionOf(type);
  }

  /** Why this engine takes no more changes; undefined while it lives. After "emptied" the page has to be reloaded. */
  get end(): StoreEnd | undefined {
    return this.#log.end;
  }

  /** Reads the store from the device. Nothing can be written before; an engine of before is disposed of. */
  async load(): Promise<void> {
    const name = `${this.#storage.name} ${this.device}`;
    const before = live.get(name);
    live.set(name, this);
    await before?.dispose();
    this.#stopListening = this.#storage.listen(() => this.#catchUp());
    await this.#log.load();
    this.#startTotalOps = this.totalOpCount;
    this.notify();
  }

  /** Ends everything; what was under way writes nothing more. Kept when the last write has ended. */
  async dispose(): Promise<void> {
    const name = `${this.#storage.name} ${this.device}`;
    if (live.get(name) === this) live.delete(name);
    this.#stopListening?.();
    await this.#log.close();
  }

  /** One change is one undo step, named by the id of the operation. */
  async apply(draft: DraftOp): Promise<Op> {
    const step: UndoStep = [];
    const stored = this.#apply(draft, step);
    this.#undo.push(step);
    return stored;
  }

  async runTransaction<T>(action: (writer: DbWriter) => Promise<T>): Promise<T> {
    const step: UndoStep = [];
    this.#openTransactions++;
    try {
      return await action(new StepWriter(this.#apply, step));
    } finally {
      this.#openTransactions--;
      this.#undo.push(step);
      this.notify();
    }
  }

  async outsideUndo<T>(action: (writer: DbWriter) => Promise<T>): Promise<T> {
    return action(new StepWriter(this.#apply, undefined));
  }

  get canUndo(): boolean {
    return !this.#undo.isEmpty && this.#openTransactions === 0;
  }

  /**
   * Takes back the step with this id, or the user's latest one, and nothing that came after it. If the
   * step is gone, nothing happens.
   */
  async undo(stepId?: number): Promise<void> {
    if (stepId === undefined && !this.canUndo) return;
    const changes = this.#undo.take(stepId)?.toReversed() ?? [];
    await Promise.all(changes.map((change) => this.#takeBack(change)));
  }

  /** The latest operations in the order in which they take effect, and those that were loaded. */
  get historyOps(): readonly Op[] {
    return this.#history.ops;
  }

  /** How many operations of all devices are in the records. */
  get totalOpCount(): number {
    let total = 0;
    for (const last of this.#replica.frontier.values()) total += last;
    return total;
  }

  get startTotalOps(): number {
    return this.#startTotalOps;
  }

  readonly #apply = async (asked: DraftOp, step: UndoStep | undefined): Promise<Op> => {
    const { records } = this.#replica;
    const draft = { ...asked, payload: { ...asked.payload } };
    const before = records.at(draft.route);
    const after = checkedResult(records, draft);
    const op: Op = {
      ...draft,
      id: this.#log.nextId(),
      device: this.device,
      lamport: ++this.#replica.lamport,
      timestamp: writeMoment(now()),
      session: this.session,
    };
    const change = { op, before, after };
    step?.push(change);
    records.propose(op);
    try {
      await this.#log.append(op);
      return op;
    } catch (error) {
      if (step) this.#undo.remove(change, step);
      this.notify();
      throw error;
    }
  };

  async #takeBack(change: RouteChange): Promise<void> {
    const { route } = change.op;
    const now = this.#replica.records.at(route);
    const back = withoutChange(change, now);
    if (back === now) return;
    await this.#apply(
      back ? { type: "overwrite", route, payload: back } : { type: "delete", route, payload: {} },
      undefined,
    );
  }

  #onStored(ops: readonly Op[]): void {
    this.#history.add(ops);
    const others = ops.filter((op) => op.device !== this.device);
    if (others.length > 0) this.#undo.forget(new Set(others.map((op) => op.route)));
    this.notify();
  }

  #catchUp(): void {
    this.#log.catchUp().catch((error) => {
      console.debug("Absorbing a sibling tab's changes failed: ", error);
      if (this.end) this.notify();
    });
  }
}

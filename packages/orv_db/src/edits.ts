import { now, writeMoment } from "platform";
import { type DbWriter, StepWriter } from "./db_writer.ts";
import { checkedResult } from "./draft_check.ts";
import { type DraftOp, type Op, readOp, writeOp } from "./model/op.ts";
import type { OwnLog } from "./own_log.ts";
import type { Replica } from "./replica.ts";
import { type RouteChange, type UndoStep, UndoSteps, withoutChange } from "./undo_steps.ts";
import { unknownFields } from "./unknown_fields.ts";

/** What this tab changes, and how it is taken back. */
export class Edits implements DbWriter {
  readonly stepId = undefined;
  readonly #replica: Replica;
  readonly #log: OwnLog;
  readonly #writer: Pick<Op, "device" | "session">;
  readonly #onChange: () => void;
  #undo = new UndoSteps();
  #openTransactions = 0;

  constructor(replica: Replica, log: OwnLog, writer: Pick<Op, "device" | "session">, onChange: () => void) {
    this.#replica = replica;
    this.#log = log;
    this.#writer = writer;
    this.#onChange = onChange;
  }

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
      this.#onChange();
    }
  }

  async outsideUndo<T>(action: (writer: DbWriter) => Promise<T>): Promise<T> {
    return action(new StepWriter(this.#apply, undefined));
  }

  get canUndo(): boolean {
    return !this.#undo.isEmpty && this.#openTransactions === 0;
  }

  /** Takes back a step, or the latest one, in one go. */
  async undo(stepId?: number): Promise<void> {
    if (stepId === undefined && !this.canUndo) return;
    const step = this.#undo.take(stepId) ?? [];
    await Promise.all(step.toReversed().map((change) => this.#takeBack(change, step)));
  }

  /** Somebody else has changed these records. */
  forgetUndo(routes: ReadonlySet<string>): void {
    this.#undo.forget(routes);
  }

  forgetAllUndo(): void {
    this.#undo = new UndoSteps();
  }

  /** Adds to a step of undo, or takes back one that is `undone`. */
  readonly #apply = async (draft: DraftOp, step?: UndoStep, undone?: UndoStep): Promise<Op> => {
    const { records } = this.#replica;
    const before = records.at(draft.route);
    const lamport = ++this.#replica.lamport;
    const timestamp = writeMoment(now());
    const payload = { ...draft.payload, ...unknownFields(records, draft) };
    // Read back at once: what is shown is what will be read after a restart, and the caller can't change it.
    const unnumbered = readOp(writeOp({ ...draft, payload, ...this.#writer, id: 0, lamport, timestamp }));
    const after = checkedResult(records, unnumbered);
    const op: Op = { ...unnumbered, id: this.#log.nextId() };
    const change: RouteChange = { op, before, after };
    step?.push(change);
    records.propose(op);
    this.#onChange(); // screens need not wait for the disk
    try {
      await this.#log.append(op);
      return op;
    } catch (error) {
      if (step) this.#undo.remove(change, step);
      if (undone) this.#undo.putBack(undone);
      this.#onChange();
      throw error;
    }
  };

  async #takeBack(change: RouteChange, step: UndoStep): Promise<void> {
    const { route } = change.op;
    const now = this.#replica.records.at(route);
    const payload = withoutChange(change, now);
    if (payload === now) return;
    const draft: DraftOp = payload
      ? { type: "overwrite", route, payload }
      : { type: "delete", route, payload: {} };
    await this.#apply(draft, undefined, step);
  }
}

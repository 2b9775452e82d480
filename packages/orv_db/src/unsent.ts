import type { DeviceStore } from "./device_store.ts";
import type { LocalLog } from "./local_log.ts";
import type { Op } from "./model/op.ts";

/** What this device has written, in whatever tab and however long ago, and not sent to the remote folder. */
export class Unsent {
  readonly #store: DeviceStore;

  constructor(store: DeviceStore) {
    this.#store = store;
  }

  has({ device, id }: Op): boolean {
    return this.#store.isOwn(device) && id > this.sentBy(device);
  }

  /** The last operation of the writer that the remote folder has. */
  sentBy(writer: string): number {
    const { folderId, uploaded } = this.#store.marks;
    return folderId === undefined ? 0 : (uploaded[writer] ?? 0);
  }

  /** How many operations. */
  get count(): number {
    const { replica } = this.#store;
    const missing = this.#writers.map((writer) => replica.lastId(writer) - this.sentBy(writer));
    return missing.reduce((sum, count) => sum + Math.max(0, count), 0);
  }

  /** A name for each of them. */
  get names(): string[] {
    return this.#writers.flatMap((writer) => {
      const sent = this.sentBy(writer);
      const count = Math.max(0, this.#store.replica.lastId(writer) - sent);
      return Array.from({ length: count }, (_, i) => `${writer} ${sent + i + 1}`);
    });
  }

  /** The logs that hold something, each writer's in their order. */
  get logs(): LocalLog[] {
    const { logs, replica } = this.#store;
    return logs.filter(({ writer, end }) => {
      return this.#store.isOwn(writer) && (end ?? replica.lastId(writer)) > this.sentBy(writer);
    });
  }

  /** By writer: the last operation that is in no log any more, but in the snapshot. */
  get idsBeforeLogs(): { readonly [writer: string]: number } {
    const { logs, replica } = this.#store;
    const startOf = (writer: string) => logs.find((log) => log.writer === writer)?.segStart;
    const own = replica.writers.filter((writer) => this.#store.isOwn(writer));
    return Object.fromEntries(own.map((writer) => [writer, startOf(writer) ?? replica.seen(writer)]));
  }

  /** Those of this device; without a remote folder it may be the only one that has the records of others. */
  get #writers(): readonly string[] {
    const { replica, marks } = this.#store;
    if (marks.folderId === undefined) return replica.writers;
    return replica.writers.filter((writer) => this.#store.isOwn(writer));
  }
}

import { withTabLock } from "platform";
import type { DeviceStore } from "./device_store.ts";
import type { Op } from "./model/op.ts";
import type { ForeignLog } from "./new_name.ts";
import { PublishedSnapshots } from "./published_snapshots.ts";
import { RemoteFolder, type RemoteLog } from "./remote_folder.ts";
import { noMarks } from "./remote_marks.ts";
import type { RemoteSnapshotInfo } from "./remote_snapshot_info.ts";
import { readOps } from "./segment.ts";
import type { RemoteStorage } from "./storage/storage.ts";

/** Another tab has found a newer folder, so this one is out of date. */
export class RemoteMovedError extends Error {
  override readonly name = "RemoteMovedError";

  constructor() {
    super("This device syncs with another Google Drive folder now.");
  }
}

/**
 * Brings this device and its remote folder together: it sends the device's own logs, as whole files and in
 * the order of their operations, and takes in those of other devices. One tab at a time does so, for all
 * tabs that this device ever had. Nothing is tried again here; what was cut short is done by the next call.
 */
export class RemoteSync {
  readonly #store: DeviceStore;
  readonly #folder: RemoteFolder;
  readonly #snapshots: PublishedSnapshots;
  readonly #lock: string;
  #hasEntered = false;
  #hasMerged = false;

  constructor(storage: RemoteStorage, store: DeviceStore, storeName: string) {
    this.#store = store;
    this.#folder = new RemoteFolder(storage);
    this.#snapshots = new PublishedSnapshots(store, this.#folder);
    this.#lock = `${storeName} remote`;
  }

  get storage(): RemoteStorage {
    return this.#folder.storage;
  }

  /** Nothing is sent after this, also not by what is under way. */
  end(): void {
    this.#folder.end();
  }

  /** Takes in what other devices have written. Answers whether a snapshot was among it. */
  merge(): Promise<boolean> {
    return this.#alone(() => this.#merge());
  }

  /** Sends what this device has written, and answers with the number of operations. */
  upload(): Promise<number> {
    return this.#alone(async () => {
      if (!this.#hasMerged) await this.#merge();
      let sent = 0;
      for (const { writer, path } of this.#store.unsent.logs) sent += await this.#send(writer, path);
      const listed = await this.#folder.listLogs();
      await this.#noteRead(listed.filter((log) => this.#store.isOwn(log.writer)));
      return sent;
    });
  }

  /** Publishes all records as one file, from which a new device starts. */
  publish(): Promise<RemoteSnapshotInfo> {
    return this.#alone(async () => {
      if (!this.#hasMerged) await this.#merge();
      return this.#snapshots.replace();
    });
  }

  /** All operations that the folder holds. */
  async readHistory(): Promise<Op[]> {
    const logs = await this.#folder.readLogs(await this.#folder.listLogs());
    return logs.flatMap((log) => readOps(log.text, log.path));
  }

  #alone<T>(work: () => Promise<T>): Promise<T> {
    const run = async () => {
      await this.#store.catchUp(); // the tab that was here before has noted what it did
      await this.#enter();
      return work();
    };
    return withTabLock(this.#lock, run, this.#folder.ending);
  }

  /**
   * What was sent to another folder may be missing here, and some of it lives on in this device's records
   * only. So a snapshot comes first, and then every log that is still here is sent again.
   */
  async #enter(): Promise<void> {
    const { folderId } = this.storage;
    const isNew = this.#store.marks.folderId !== folderId;
    if (isNew && this.#hasEntered) throw new RemoteMovedError();
    this.#hasEntered = true;
    if (!isNew) return;
    await this.#checkName(await this.#folder.listLogs());
    if (this.#store.replica.traces.size > 0) await this.#snapshots.write();
    const uploaded = this.#store.unsent.idsBeforeLogs;
    await this.#store.note(({ snapshots }) => ({ ...noMarks, folderId, snapshots, uploaded }));
  }

  async #merge(): Promise<boolean> {
    const hasReadSnapshot = !this.#hasMerged && (await this.#snapshots.readNew());
    const listed = await this.#folder.listLogs();
    await this.#checkName(listed);
    const found = await this.#folder.readLogs(listed.filter((log) => this.#isNews(log)));
    const names = new Set(found.map((log) => log.name));
    const read = listed.filter((log) => names.has(log.name) || this.#hasRead(log));
    if (found.length > 0) await this.#store.receive(found, (marks) => ({ ...marks, logs: stampsOf(read) }));
    // Its last lines may have been damaged; what follows a log is known all the same.
    for (const log of read) if (log.end !== undefined) this.#store.replica.completeSegment(log, log.end);
    this.#hasMerged = true;
    return hasReadSnapshot;
  }

  #isNews(log: RemoteLog): boolean {
    const { replica } = this.#store;
    if (replica.covers(log.writer, log.end) || this.#hasRead(log)) return false;
    if (!this.#store.isOwn(log.writer)) return true;
    // This device's own logs are here, or in its snapshot; unless it has lost them.
    return replica.seen(log.writer) <= log.segStart && !this.#isHere(log);
  }

  #isHere({ path }: RemoteLog): boolean {
    return this.#store.logs.some((log) => log.path === path);
  }

  #hasRead({ name, stamp }: RemoteLog): boolean {
    return stamp !== undefined && this.#store.marks.logs[name] === stamp;
  }

  #noteRead(logs: readonly RemoteLog[]): Promise<void> {
    return this.#store.note((marks) => ({ ...marks, logs: { ...marks.logs, ...stampsOf(logs) } }));
  }

  /** Ends here when somebody else writes under this device's name; see `takeNewName`. */
  async #checkName(listed: readonly RemoteLog[]): Promise<void> {
    const { replica, marks } = this.#store;
    const changed = listed.filter((log) => {
      if (!this.#store.isOwn(log.writer) || this.#hasRead(log)) return false;
      return this.#isHere(log) || !replica.covers(log.writer, log.end);
    });
    const ours: RemoteLog[] = [];
    const foreign: ForeignLog[] = [];
    for (const log of await this.#folder.readLogs(changed)) {
      const here = await this.#store.textOf(log.path);
      const sent = marks.uploaded[log.writer] ?? 0;
      if (here?.startsWith(log.text))
        ours.push(log); // an upload whose answer was lost
      else if (here !== undefined || readOps(log.text, log.path).some((op) => op.id > sent))
        foreign.push(log);
    }
    if (foreign.length > 0) await this.#store.takeNewName(foreign);
    if (ours.length > 0) await this.#noteRead(ours);
  }

  async #send(writer: string, path: string): Promise<number> {
    const text = await this.#store.textOf(path);
    const ops = text ? readOps(text, path) : [];
    const last = ops.at(-1)?.id;
    if (!text || last === undefined) return 0;
    await this.#folder.write(path, text);
    const before = this.#store.marks.uploaded[writer] ?? 0;
    await this.#store.note((marks) => ({ ...marks, uploaded: { ...marks.uploaded, [writer]: last } }));
    return ops.filter((op) => op.id > before).length;
  }
}

const stampsOf = (logs: readonly RemoteLog[]) =>
  Object.fromEntries(logs.flatMap(({ name, stamp }) => (stamp === undefined ? [] : [[name, stamp]])));

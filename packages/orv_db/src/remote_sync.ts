import { HttpError, withTabLock } from "platform";
import type { DeviceStore } from "./device_store.ts";
import { inParallel } from "./in_parallel.ts";
import type { Op } from "./model/op.ts";
import type { ForeignLog } from "./new_name.ts";
import { noMarks, type RemoteMarks } from "./remote_marks.ts";
import { RemoteSnapshotInfo, snapshotsFolder } from "./remote_snapshot_info.ts";
import { opsFolder, opsPathFor, parseOpsFileName, readOps, type Segment, withEnds } from "./segment.ts";
import { readSnapshot, writeSnapshot } from "./snapshot.ts";
import type { RemoteStorage, StoredFile } from "./storage/storage.ts";
import { StoreClosedError } from "./store_closed_error.ts";

/** Another tab has found a newer folder, so this one is out of date. */
export class RemoteMovedError extends Error {
  override readonly name = "RemoteMovedError";

  constructor() {
    super("This device syncs with another Google Drive folder now.");
  }
}

interface RemoteLog extends Segment {
  readonly name: string;
  readonly path: string;
  readonly end?: number;
  /** Another one after every change; undefined when the listing tells nothing. */
  readonly stamp: string | undefined;
}

/** How many files are downloaded at a time. */
const downloads = 6;

/**
 * The store's folder far away, as this device uses it. It sends the device's own logs, as whole files and
 * in the order of their operations, and takes in those of other devices. One tab at a time does so, for
 * all tabs that this device ever had. Nothing is tried again here; what was cut short is done by the next
 * call.
 */
export class RemoteSync {
  readonly storage: RemoteStorage;
  readonly #store: DeviceStore;
  readonly #lock: string;
  readonly #ending = new AbortController();
  #hasEntered = false;
  #hasReadSnapshots = false;
  #hasMerged = false;

  constructor(storage: RemoteStorage, store: DeviceStore, storeName: string) {
    this.storage = storage;
    this.#store = store;
    this.#lock = `${storeName} remote`;
  }

  /** Nothing is sent after this, also not by what is under way. */
  end(): void {
    this.#ending.abort(new StoreClosedError("disposed"));
  }

  /** Takes in what other devices have written. Answers whether that replaced records wholesale. */
  merge(): Promise<boolean> {
    return this.#alone(async () => {
      await this.#enterFolder();
      return this.#merge();
    });
  }

  /** Sends what this device has written, and answers with the number of operations. */
  upload(): Promise<number> {
    return this.#alone(async () => {
      await this.#enterFolder();
      // Not before it is sure that nobody else writes these logs.
      if (!this.#hasMerged) await this.#merge();
      let sent = 0;
      for (const { writer, path } of this.#store.unsentLogs()) sent += await this.#send(writer, path);
      // So that a change by anybody else is noticed.
      await this.#noteStamps((await this.#listLogs()).filter((log) => this.#store.isOwn(log.writer)));
      return sent;
    });
  }

  /** Publishes all records as one file, from which a new device starts, and removes those in it. */
  publish(): Promise<RemoteSnapshotInfo> {
    return this.#alone(async () => {
      await this.#enterFolder();
      if (!this.#hasMerged) await this.#merge();
      await this.#readSnapshots();
      const included = this.#store.marks.snapshots;
      const info = await this.#writeSnapshot();
      const old = (await this.#listSnapshots()).filter((other) => included.includes(other.fileName));
      const kept: string[] = [];
      for (const other of old) if (!(await this.#remove(other))) kept.push(other.fileName);
      await this.#note((marks) => ({ ...marks, snapshots: [info.fileName, ...kept] }));
      return info;
    });
  }

  /** All operations that the folder holds. */
  async readHistory(): Promise<Op[]> {
    const texts = await inParallel(await this.#listLogs(), downloads, async ({ path }) => {
      return readOps((await this.storage.readFile(path)) ?? "", path);
    });
    return texts.flat();
  }

  #alone<T>(work: () => Promise<T>): Promise<T> {
    const run = async () => {
      // The tab that was here before has noted what it did.
      await this.#store.catchUp();
      return work();
    };
    return withTabLock(this.#lock, run, this.#ending.signal);
  }

  /**
   * What was sent to another folder may be missing here, and some of it lives on in this device's records
   * only. So a snapshot comes first, and then every log that is still here is sent again.
   */
  async #enterFolder(): Promise<void> {
    const { folderId } = this.storage;
    const { marks, replica } = this.#store;
    const isNew = marks.folderId !== folderId;
    if (isNew && this.#hasEntered) throw new RemoteMovedError();
    this.#hasEntered = true;
    if (!isNew) return;
    await this.#checkName(await this.#listLogs());
    if (replica.traces.size > 0) await this.#writeSnapshot();
    const uploaded = this.#store.idsBeforeLogs();
    await this.#note(({ snapshots }) => ({ ...noMarks, folderId, snapshots, uploaded }));
  }

  async #writeSnapshot(): Promise<RemoteSnapshotInfo> {
    const { replica, writer, marks } = this.#store;
    // A new number each time: whoever has read a name never reads it again.
    const published = marks.snapshots.map((name) => RemoteSnapshotInfo.parse(name)?.lamport ?? 0);
    replica.lamport = Math.max(replica.lamport, ...published) + 1;
    const info = new RemoteSnapshotInfo(replica.lamport, writer);
    const text = writeSnapshot(replica, replica.seen(writer), { device: writer });
    this.#ending.signal.throwIfAborted();
    await this.storage.writeFile(info.path, text);
    await this.#note((latest) => withSnapshot(latest, info));
    return info;
  }

  /** Answers whether there was one that this device didn't know. */
  async #readSnapshots(): Promise<boolean> {
    const listed = await this.#listSnapshots();
    const unread = listed.filter((info) => !this.#store.marks.snapshots.includes(info.fileName));
    let hasAdopted = false;
    for (const info of unread) {
      const text = await this.storage.readFile(info.path);
      if (text === undefined) continue;
      try {
        await this.#store.compact(readSnapshot(text), (marks) => withSnapshot(marks, info));
        hasAdopted = true;
      } catch (error) {
        console.debug("Skipping the published snapshot — replaying the logs: ", error);
      }
    }
    return hasAdopted;
  }

  async #listSnapshots(): Promise<RemoteSnapshotInfo[]> {
    const files = await this.storage.listFiles(snapshotsFolder);
    return files.flatMap((file) => RemoteSnapshotInfo.parse(file.name) ?? []);
  }

  async #remove(info: RemoteSnapshotInfo): Promise<boolean> {
    try {
      this.#ending.signal.throwIfAborted();
      await this.storage.deleteFile(info.path);
      return true;
    } catch (error) {
      console.debug(`Could not remove superseded snapshot ${info.fileName}: `, error);
      return false;
    }
  }

  async #merge(): Promise<boolean> {
    const hasAdopted = !this.#hasReadSnapshots && (await this.#readSnapshots());
    this.#hasReadSnapshots = true;
    const listed = await this.#listLogs();
    await this.#checkName(listed);
    await this.#readLogs(listed);
    this.#hasMerged = true;
    return hasAdopted;
  }

  /** Ends here when somebody else writes under this device's name; see `takeNewName`. */
  async #checkName(listed: readonly RemoteLog[]): Promise<void> {
    const { replica, marks } = this.#store;
    const changed = listed.filter((log) => this.#store.isOwn(log.writer) && !this.#hasRead(log));
    const ours: RemoteLog[] = [];
    const found = await inParallel(changed, downloads, async (log): Promise<ForeignLog[]> => {
      const here = await this.#store.textOf(log.path);
      if (here === undefined && replica.covers(log.writer, log.end)) return [];
      const text = (await this.storage.readFile(log.path)) ?? "";
      if (here?.startsWith(text))
        ours.push(log); // an upload whose answer was lost
      else if (here !== undefined || idsIn(text, log).some((id) => id > (marks.uploaded[log.writer] ?? 0))) {
        return [{ ...log, text }];
      }
      return [];
    });
    const foreign = found.flat();
    if (foreign.length > 0) await this.#store.takeNewName(foreign);
    if (ours.length > 0) await this.#noteStamps(ours);
  }

  async #readLogs(listed: readonly RemoteLog[]): Promise<void> {
    const wanted = listed.filter((log) => this.#isNews(log));
    const found = (await inParallel(wanted, downloads, (log) => this.#download(log))).flat();
    const names = new Set(found.map((log) => log.name));
    const read = listed.filter((log) => names.has(log.name) || this.#hasRead(log));
    if (found.length > 0) await this.#store.receive(found, (marks) => ({ ...marks, logs: stampsOf(read) }));
    // Its last lines may have been damaged; what follows a segment is known all the same.
    for (const log of read) if (log.end !== undefined) this.#store.replica.completeSegment(log, log.end);
  }

  #noteStamps(logs: readonly RemoteLog[]): Promise<void> {
    return this.#note((marks) => ({ ...marks, logs: { ...marks.logs, ...stampsOf(logs) } }));
  }

  async #listLogs(): Promise<RemoteLog[]> {
    const files = await this.storage.listFiles(opsFolder);
    return withEnds(files.flatMap(remoteLog));
  }

  #hasRead({ name, stamp }: RemoteLog): boolean {
    return stamp !== undefined && this.#store.marks.logs[name] === stamp;
  }

  #isNews(log: RemoteLog): boolean {
    const { replica, segments } = this.#store;
    if (replica.covers(log.writer, log.end) || this.#hasRead(log)) return false;
    if (!this.#store.isOwn(log.writer)) return true;
    // This device's own logs are here, or in its snapshot; unless it has lost them.
    return replica.seen(log.writer) <= log.segStart && !segments.some(({ path }) => path === log.path);
  }

  async #download(log: RemoteLog): Promise<(RemoteLog & { readonly text: string })[]> {
    try {
      const text = await this.storage.readFile(log.path);
      return text === undefined ? [] : [{ ...log, text }];
    } catch (error) {
      if (error instanceof HttpError) throw error;
      console.debug(`Skipping unreadable log ${log.name}: `, error);
      return [];
    }
  }

  async #send(writer: string, path: string): Promise<number> {
    const text = await this.#store.textOf(path);
    const ops = text ? readOps(text, path) : [];
    const last = ops.at(-1)?.id;
    if (!text || last === undefined) return 0;
    this.#ending.signal.throwIfAborted();
    await this.storage.writeFile(path, text);
    const before = this.#store.marks.uploaded[writer] ?? 0;
    await this.#note((marks) => ({ ...marks, uploaded: { ...marks.uploaded, [writer]: last } }));
    return ops.filter((op) => op.id > before).length;
  }

  #note(change: (marks: RemoteMarks) => RemoteMarks): Promise<void> {
    return this.#store.receive([], change);
  }
}

const idsIn = (text: string, { path }: RemoteLog) => readOps(text, path).map((op) => op.id);

const stampsOf = (logs: readonly RemoteLog[]) =>
  Object.fromEntries(logs.flatMap(({ name, stamp }) => (stamp === undefined ? [] : [[name, stamp]])));

const withSnapshot = (marks: RemoteMarks, { fileName }: RemoteSnapshotInfo): RemoteMarks => {
  return { ...marks, snapshots: [...marks.snapshots, fileName] };
};

function remoteLog({ name, size, modified }: StoredFile): RemoteLog[] {
  const segment = parseOpsFileName(name);
  if (!segment) return [];
  const stamp = size === undefined && modified === undefined ? undefined : `${size}:${modified}`;
  return [{ ...segment, name, path: opsPathFor(segment.writer, segment.segStart), stamp }];
}

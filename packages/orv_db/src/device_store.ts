import type { FileChange } from "platform";
import { InTurn } from "./in_turn.ts";
import { deviceFile, deviceOf, readBaseId } from "./lease/device_file.ts";
import { folded, type LocalLog, logsIn } from "./local_log.ts";
import type { Op } from "./model/op.ts";
import { type ForeignLog, takeNewName } from "./new_name.ts";
import { noMarks, type RemoteMarks, readMarks, remoteFile } from "./remote_marks.ts";
import type { ReadSegment, Replica } from "./replica.ts";
import { opsFolder, opsNameFor, opsPathFor, readOps, type Segment } from "./segment.ts";
import { readSnapshot, type Snapshot, snapshotFile, writeSnapshot } from "./snapshot.ts";
import type { SharedStorage } from "./storage/storage.ts";
import type { StoreEnd } from "./store_closed_error.ts";
import { StoreFiles } from "./store_files.ts";
import { Unsent } from "./unsent.ts";

/** Where a snapshot is put aside that could not be read, before another one takes its place. */
const damagedFile = "snapshot.damaged.json";

/** Whether a file of the store has to do with records. */
export function isOfRecords(path: string): boolean {
  return path.startsWith(`${opsFolder}/`) || [deviceFile, snapshotFile, remoteFile].includes(path);
}

/** What the notes on the remote folder become by a change. */
export type Note = (marks: RemoteMarks) => RemoteMarks;

const unchanged: Note = (marks) => marks;

/**
 * The logs, the snapshot and the notes on this device, and the replica that follows them. Whatever reads
 * or writes them runs in turn, so that the replica is always what the files were at one moment.
 */
export class DeviceStore {
  readonly writer: string;
  readonly replica: Replica;
  readonly inTurn = new InTurn().run;
  readonly #storage: SharedStorage;
  readonly files: StoreFiles;
  readonly unsent = new Unsent(this);
  /** How many operations a segment holds before its writer begins the next one. */
  readonly segmentLength: number;
  readonly #onNews: (ops: readonly Op[]) => void;
  #marks = noMarks;
  #logs: readonly LocalLog[] = [];
  #loose = 0;
  #snapshotSeq = 0;
  #damaged: string | undefined;
  #reading: Promise<void> | undefined;
  /** The segment that this tab writes; its file comes with the first operation. */
  open: Segment | undefined;

  /**
   * `onNews` hears of all operations that are new to the replica, this tab's own included; of none when
   * records have changed by a snapshot.
   */
  constructor(
    writer: string,
    storage: SharedStorage,
    replica: Replica,
    onNews: (ops: readonly Op[]) => void,
    segmentLength = 500,
  ) {
    this.segmentLength = segmentLength;
    this.writer = writer;
    this.replica = replica;
    this.#storage = storage;
    this.files = new StoreFiles(storage);
    this.#onNews = onNews;
  }

  /** Why nothing can be written any more. */
  get end(): StoreEnd | undefined {
    return this.files.end;
  }

  /** What the snapshot had taken in from the remote folder is to be read again when it is damaged. */
  get marks(): RemoteMarks {
    return this.#damaged === undefined ? this.#marks : { ...this.#marks, snapshots: [], logs: {} };
  }

  /** All logs on this device, each writer's in their order. */
  get logs(): readonly LocalLog[] {
    return this.#logs;
  }

  /** Whether the writer is a tab of this device, be it one of long ago. */
  isOwn(writer: string): boolean {
    return deviceOf(writer) === deviceOf(this.writer);
  }

  /** Whether the log may become shorter in the remote folder, because an upload of it was given up. */
  mayFallBack({ writer, segStart }: Segment): boolean {
    return this.marks.unanswered[opsNameFor(writer, segStart)] !== undefined;
  }

  /** This tab's last operation in the snapshot. */
  get snapshotSeq(): number {
    return this.#snapshotSeq;
  }

  /** Only in turn. Answers with the number of operations that are in the snapshot. */
  async readAll(): Promise<number> {
    // The snapshot comes first: it tells which logs need not be read.
    this.#take(await this.files.news([remoteFile, snapshotFile]));
    // Another device's since this tab got its name, the store would never send what is written here.
    const baseId = readBaseId(await this.textOf(deviceFile));
    if (baseId && !this.writer.startsWith(baseId)) this.files.close("replaced");
    const snapshotOps = this.replica.opCount;
    await this.readNews();
    return snapshotOps;
  }

  /** Only in turn: takes in what other tabs have written. */
  async readNews(): Promise<void> {
    const texts = await this.files.news([remoteFile, snapshotFile, `${opsFolder}/`], (news, all) => {
      this.#logs = logsIn(all, this.open);
      const covered = this.#logs.filter(({ writer, end }) => this.replica.covers(writer, end));
      const paths = new Set(covered.map((log) => log.path));
      return news.filter((file) => !paths.has(file.path));
    });
    this.#take(texts);
  }

  /** Takes in what other tabs have written. */
  catchUp(): Promise<void> {
    this.#reading ??= this.inTurn(() => {
      this.#reading = undefined;
      return this.readNews();
    });
    return this.#reading;
  }

  /** A file's text as it is on the device. */
  async textOf(path: string): Promise<string | undefined> {
    return (await this.#storage.view([path])).get(path)?.text;
  }

  /** Only in turn: adds operations to this tab's own log. */
  async append(segment: ReadSegment, lines: readonly string[]): Promise<void> {
    await this.files.change([{ path: opsPathFor(segment.writer, segment.segStart), append: lines }]);
    this.#add([segment]);
  }

  /** Notes something about the remote folder. */
  note(change: Note): Promise<void> {
    return this.receive([], change);
  }

  /** Takes in logs from the remote folder, and notes it. */
  receive(logs: readonly (Segment & { readonly text: string })[], note: Note): Promise<void> {
    return this.inTurn(async () => {
      const files = logs.map((log) => ({ ...log, path: opsPathFor(log.writer, log.segStart) }));
      await this.#changeAndNote(() => files.map(({ path, text }) => ({ path, write: text })), note);
      this.#add(files.map((file) => ({ ...file, ops: readOps(file.text, file.path) })));
    });
  }

  /**
   * Writes everything into the snapshot, and lets go of the logs that are in it and in the remote folder. A published snapshot may be taken in with it.
   */
  compact(published?: Snapshot, note: Note = unchanged): Promise<void> {
    return this.inTurn(async () => {
      this.#loose = 0;
      if (published) this.#addSnapshot(published);
      await this.readNews();
      const damaged = this.#damaged === undefined ? [] : [{ path: damagedFile, write: this.#damaged }];
      await this.#changeAndNote(
        () => [this.#snapshot(), ...folded(this.#logs, (log) => this.#isSafe(log)), ...damaged],
        note,
      );
      this.#damaged = undefined;
      this.#snapshotSeq = this.replica.seen(this.writer);
    });
  }

  /** Somebody else has written these logs of this device: from now on it is another one. Ends this store. */
  async takeNewName(foreign: readonly ForeignLog[]): Promise<void> {
    await this.compact(); // what an earlier remote folder had may be in no log any more after this
    await this.inTurn(async () => {
      // Written anew, this file ends all tabs: none may add to a log that is about to go.
      await this.files.change([{ path: deviceFile, write: (await this.textOf(deviceFile)) ?? "" }]);
      await takeNewName(this.#storage, this.writer, this.replica.lamport, foreign);
    });
    await this.catchUp();
  }

  compactSoon(): void {
    this.compact().catch((error) => console.debug("Writing the snapshot failed: ", error));
  }

  /** Ends all writing, at once; kept when a write that was under way has ended. */
  async close(): Promise<void> {
    this.files.close("disposed");
    await this.inTurn(async () => {});
  }

  /** Works on what all tabs share, and starts again when another tab was faster. */
  async #changeAndNote(changes: () => readonly FileChange[], note: Note): Promise<void> {
    for (;;) {
      const marks = note(this.marks);
      const noted = marks === this.#marks ? [] : [{ path: remoteFile, write: JSON.stringify(marks) }];
      if (await this.files.change([...changes(), ...noted], [snapshotFile, remoteFile])) {
        this.#marks = marks;
        return;
      }
      await this.readNews();
    }
  }

  #take(texts: ReadonlyMap<string, string>): void {
    if (texts.has(remoteFile)) this.#marks = readMarks(texts.get(remoteFile));
    // The logs come first: unlike a snapshot they tell what has changed.
    const read = this.#logs.filter((log) => texts.has(log.path));
    this.#add(read.map((log) => ({ ...log, ops: readOps(texts.get(log.path)!, log.path) })));
    this.#takeSnapshot(texts.get(snapshotFile));
  }

  #takeSnapshot(text: string | undefined): void {
    if (text === undefined) return;
    try {
      const snapshot = readSnapshot(text);
      this.#addSnapshot(snapshot);
      this.#snapshotSeq = snapshot.frontier.get(this.writer) ?? 0;
    } catch (error) {
      console.debug("Unreadable snapshot — replaying from the full log: ", error);
      this.#damaged = text;
    }
  }

  #addSnapshot(snapshot: Snapshot): void {
    const { version } = this.replica.records;
    this.replica.addSnapshot(snapshot);
    if (this.replica.records.version !== version) this.#onNews([]);
  }

  #add(segments: readonly ReadSegment[]): void {
    const fresh = this.replica.addSegments(segments);
    if (fresh.length > 0) this.#onNews(fresh);
    this.#loose += fresh.length;
    // What lies beside the snapshot is what a start has to read.
    if (this.#loose <= 4 * this.segmentLength) return;
    this.#loose = 0;
    this.compactSoon();
  }

  #snapshot(): FileChange {
    const { replica, writer } = this;
    const starts = this.#logs.filter((log) => log.writer === writer).map((log) => log.segStart);
    const segments = [...new Set([0, ...starts])];
    return { path: snapshotFile, write: writeSnapshot(replica, replica.seen(writer), { segments }) };
  }

  /** Whether the log is in the snapshot and in the remote folder, and no tab of this device writes it any more. */
  #isSafe({ writer, end }: LocalLog): boolean {
    const { replica, unsent } = this;
    if (this.isOwn(writer)) return replica.covers(writer, end) && unsent.sentBy(writer) >= end!;
    return this.marks.folderId !== undefined && replica.seen(writer) >= (end ?? replica.lastId(writer));
  }
}

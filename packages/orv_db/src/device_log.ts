import type { FileChange, FileEntry } from "platform";
import { InTurn } from "./in_turn.ts";
import { deviceFile, isWriterOf, readBaseId } from "./lease/device_file.ts";
import type { Op } from "./model/op.ts";
import { noMarks, type RemoteMarks, readMarks, remoteFile } from "./remote_marks.ts";
import type { ReadSegment, Replica } from "./replica.ts";
import {
  opsFolder,
  opsPathFor,
  parseOpsFileName,
  readOps,
  type Segment,
  withEnds,
  writeOps,
} from "./segment.ts";
import { readSnapshot, writeSnapshot } from "./snapshot.ts";
import type { SharedStorage } from "./storage/storage.ts";
import type { StoreEnd } from "./store_closed_error.ts";
import { StoreFiles } from "./store_files.ts";

/** How many operations a segment holds before the next one is begun. */
export const segmentLength = 500;

/** How many operations may lie beside the snapshot; reading them is what a start costs. */
const looseLimit = 4 * segmentLength;

const snapshotFile = "snapshot.json";

/** A log on this device. */
interface LocalSegment extends Segment {
  readonly path: string;
  /** Where its writer's next segment starts; the newest one has no end. */
  readonly end?: number;
  /** Whether it still lies there in the pieces in which it grew. */
  readonly isInPieces: boolean;
}

/**
 * The logs and the snapshot on this device, and the replica that follows them. It writes this tab's own
 * log, takes in what other tabs have written, and now and then folds everything into the snapshot. All of
 * this runs in turn, so that the replica is always what the files were at one moment.
 */
export class DeviceLog {
  readonly writer: string;
  readonly #files: StoreFiles;
  readonly #replica: Replica;
  readonly #onNews: (ops: readonly Op[]) => void;
  readonly #turns = new InTurn();
  #baseId: string;
  #marks = noMarks;
  #segments: readonly LocalSegment[] = [];
  /** Where this writer's open segment starts. */
  #segStart = 0;
  #lastId = 0;
  #isLoaded = false;
  #loose = 0;
  #waiting: Op[] = [];
  #storing: Promise<void> | undefined;
  #reading: Promise<void> | undefined;
  /** A write has failed; only the disk can tell what has become of it. */
  #inDoubt = false;

  constructor(
    writer: string,
    storage: SharedStorage,
    replica: Replica,
    onNews: (ops: readonly Op[]) => void,
  ) {
    this.writer = writer;
    this.#baseId = writer;
    this.#files = new StoreFiles(storage);
    this.#replica = replica;
    this.#onNews = onNews;
  }

  /** Why nothing can be written any more. */
  get end(): StoreEnd | undefined {
    return this.#files.end;
  }

  get marks(): RemoteMarks {
    return this.#marks;
  }

  /** Whether the writer is a tab of this device, be it one of long ago. */
  isOwn(writer: string): boolean {
    return isWriterOf(this.#baseId, writer);
  }

  /** The id for the next operation. None is given out twice, whatever becomes of the operation. */
  nextId(): number {
    if (!this.#isLoaded) throw new Error("The store has not been loaded yet.");
    return ++this.#lastId;
  }

  /** Reads everything; a store is of no use before. */
  load(): Promise<void> {
    return this.#turns.run(async () => {
      // The snapshot first: it tells which logs need not be read.
      this.#take(await this.#files.news([remoteFile, snapshotFile]));
      await this.#readNews();
      const newest = this.#segments.findLast((segment) => segment.writer === this.writer);
      const uploaded = this.#marks.uploaded[this.writer] ?? 0;
      this.#lastId = Math.max(this.#replica.lastId(this.writer), newest?.segStart ?? 0, uploaded);
      const goesOn = newest && this.#lastId - newest.segStart < segmentLength;
      this.#segStart = goesOn ? newest.segStart : this.#lastId;
      this.#isLoaded = true;
    });
  }

  /** Takes in what other tabs have written. */
  catchUp(): Promise<void> {
    this.#reading ??= this.#turns.run(() => {
      this.#reading = undefined;
      return this.#readNews();
    });
    return this.#reading;
  }

  /** Stores the operation. Those that queue up meanwhile are stored together, or fail together. */
  append(op: Op): Promise<void> {
    this.#waiting.push(op);
    this.#storing ??= this.#turns.run(() => this.#storeWaiting());
    return this.#storing;
  }

  /**
   * Writes everything into the snapshot, and lets go of this device's logs that are in it and in the
   * remote folder.
   */
  compact(): Promise<void> {
    return this.#turns.run(async () => {
      this.#loose = 0;
      do await this.#readNews();
      while (!(await this.#files.change([this.#snapshot(), ...this.#folded()], [snapshotFile, remoteFile])));
    });
  }

  /** Ends all writing, at once; kept when a write that was under way has ended. */
  async close(): Promise<void> {
    this.#files.close("disposed");
    await this.#turns.idle;
  }

  async #storeWaiting(): Promise<void> {
    this.#storing = undefined;
    const ops = this.#waiting.splice(0);
    const segment = { writer: this.writer, segStart: this.#segStart, ops };
    try {
      if (this.#inDoubt) await this.#readNews();
      this.#inDoubt = true;
      await this.#files.change([
        { path: opsPathFor(segment.writer, segment.segStart), append: writeOps(ops) },
      ]);
      this.#inDoubt = false;
      this.#add([segment]);
    } finally {
      this.#replica.records.settle(ops);
    }
    const last = ops.at(-1)!.id;
    if (last - this.#segStart < segmentLength) return;
    this.#segStart = last;
    this.#compactSoon();
  }

  #compactSoon(): void {
    this.compact().catch((error) => console.debug("Writing the snapshot failed: ", error));
  }

  async #readNews(): Promise<void> {
    const texts = await this.#files.news([remoteFile, snapshotFile, `${opsFolder}/`], (news, all) => {
      this.#segments = withEnds(all.flatMap(localSegment));
      const covered = this.#segments.filter(({ writer, end }) => this.#replica.covers(writer, end));
      const paths = new Set(covered.map((segment) => segment.path));
      return news.filter((file) => !paths.has(file.path));
    });
    this.#take(texts);
  }

  #take(texts: ReadonlyMap<string, string>): void {
    this.#baseId = readBaseId(texts.get(deviceFile)) ?? this.#baseId;
    if (texts.has(remoteFile)) this.#marks = readMarks(texts.get(remoteFile));
    this.#takeSnapshot(texts.get(snapshotFile));
    const read = this.#segments.filter((segment) => texts.has(segment.path));
    this.#add(read.map((segment) => ({ ...segment, ops: readOps(texts.get(segment.path)!, segment.path) })));
  }

  #takeSnapshot(text: string | undefined): void {
    if (text === undefined) return;
    try {
      this.#replica.addSnapshot(readSnapshot(text));
    } catch (error) {
      console.debug("Unreadable snapshot — replaying from the full log: ", error);
    }
  }

  #add(segments: readonly ReadSegment[]): void {
    const fresh = this.#replica.addSegments(segments);
    if (fresh.length > 0) this.#onNews(fresh);
    this.#loose += fresh.length;
    if (this.#loose > looseLimit) {
      this.#loose = 0;
      this.#compactSoon();
    }
  }

  #snapshot(): FileChange {
    const opSeq = this.#replica.seen(this.writer);
    const own = this.#segments.filter((segment) => segment.writer === this.writer);
    const segments = [...new Set([0, ...own.map((segment) => segment.segStart), this.#segStart])];
    return { path: snapshotFile, write: writeSnapshot(this.#replica, opSeq, { segments }) };
  }

  /** This device's closed logs: those that are safe elsewhere go, the others become one text each. */
  #folded(): FileChange[] {
    return this.#segments.flatMap<FileChange>(({ writer, segStart, end, path, isInPieces }) => {
      const closedAt =
        end ?? (writer === this.writer && segStart < this.#segStart ? this.#segStart : undefined);
      if (closedAt === undefined || !this.isOwn(writer)) return [];
      const isSent = (this.#marks.uploaded[writer] ?? 0) >= closedAt;
      if (isSent && this.#replica.covers(writer, closedAt)) return [{ path, remove: true }];
      return isInPieces ? [{ path, join: true }] : [];
    });
  }
}

function localSegment({ path, pieces }: FileEntry): LocalSegment[] {
  const segment = path.startsWith(`${opsFolder}/`) && parseOpsFileName(path.slice(opsFolder.length + 1));
  return segment ? [{ ...segment, path, isInPieces: pieces > 0 }] : [];
}

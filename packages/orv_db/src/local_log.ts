import type { FileChange, FileEntry } from "platform";
import { opsPathFor, parseOpsPath, type Segment, withEnds } from "./segment.ts";

/** A log on this device, of whatever writer. */
export interface LocalLog extends Segment {
  readonly path: string;
  readonly size: number;
  /** Where its writer's next log starts; the newest one has no end. */
  readonly end?: number;
  /** Whether it still lies there in the pieces in which it grew. */
  readonly isInPieces: boolean;
}

/** The logs among the files, with the one that this tab writes, which may have no file yet. */
export function logsIn(files: readonly FileEntry[], open: Segment | undefined): LocalLog[] {
  const logs = files.flatMap(({ path, size, pieces }) => {
    const segment = parseOpsPath(path);
    return segment ? [{ ...segment, path, size, isInPieces: pieces > 0 }] : [];
  });
  const path = open && opsPathFor(open.writer, open.segStart);
  if (!path || logs.some((log) => log.path === path)) return withEnds(logs);
  return withEnds([...logs, { ...open, path, size: 0, isInPieces: false }]);
}

/** What becomes of the logs: those that are safe elsewhere go, each of the others becomes one text when closed. */
export function folded(logs: readonly LocalLog[], isSafe: (log: LocalLog) => boolean): FileChange[] {
  return logs.flatMap<FileChange>((log) => {
    if (isSafe(log)) return [{ path: log.path, remove: true }];
    return log.isInPieces && log.end !== undefined ? [{ path: log.path, join: true }] : [];
  });
}

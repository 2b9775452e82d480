/** The file in which this device notes what it knows of its folder far away. */
export const remoteFile = "remote.json";

/** What is known of one folder far away. In another folder everything begins anew. */
export interface RemoteMarks {
  /** Unset until the folder has everything that the marks tell; nothing counts as sent before. */
  readonly folderId?: string | undefined;
  /** By writer of this device: the last operation that has been sent. */
  readonly uploaded: { readonly [writer: string]: number };
  /** By file name: the version of each log, its size and time, when it was last read. */
  readonly logs: { readonly [name: string]: string };
  /** The names of the published snapshots that are in the records. */
  readonly snapshots: readonly string[];
  /** The upload of a log that has begun and isn't answered yet: its name, and the last operation in it. */
  readonly underway?: readonly [name: string, last: number] | undefined;
  /**
   * By file name: the last operation in an upload that was given up. It may still land, at any time, and take
   * the place of a longer text.
   */
  readonly unanswered: { readonly [name: string]: number };
}

export const noMarks: RemoteMarks = { uploaded: {}, logs: {}, snapshots: [], unanswered: {} };

/** Nobody waits for an answer to the upload any more. */
export function givenUp({ underway, ...marks }: RemoteMarks): RemoteMarks {
  if (!underway) return marks;
  const [name, last] = underway;
  const earliest = Math.min(last, marks.unanswered[name] ?? last);
  return { ...marks, unanswered: { ...marks.unanswered, [name]: earliest } };
}

export function readMarks(text: string | undefined): RemoteMarks {
  try {
    return text === undefined ? noMarks : { ...noMarks, ...JSON.parse(text) };
  } catch (error) {
    console.debug("Unreadable notes on the remote folder; everything is sent again: ", error);
    return noMarks;
  }
}

/** The file in which this device remembers what its Drive folder holds. */
export const remoteFile = "remote.json";

/** What is known of one folder far away. Another folder begins with nothing. */
export interface RemoteMarks {
  readonly folderId?: string;
  /** By writer of this device: the last operation that is in the folder. */
  readonly uploaded: { readonly [writer: string]: number };
  /** By file name: size and time of each log when it was last read. */
  readonly read: { readonly [name: string]: string };
}

export const noMarks: RemoteMarks = { uploaded: {}, read: {} };

export function readMarks(text: string | undefined): RemoteMarks {
  try {
    return text === undefined ? noMarks : { ...noMarks, ...JSON.parse(text) };
  } catch (error) {
    console.debug("Unreadable notes on the remote folder; everything is sent again: ", error);
    return noMarks;
  }
}

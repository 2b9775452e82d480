/**
 * What somebody keeps on this device and what goes when they sign out: the records, the data of their bank.
 * It is asked also in a run of the app that has never opened it, and again when the user stays after all.
 */
export interface Belongings {
  /** Sends what is nowhere else yet. It may fail, and nobody waits for it for long. Without it, nothing is ever sent. */
  send?(): Promise<unknown>;
  /** What would be lost: a name for each thing, with what the user calls it, such as "edit". */
  unsent?(): Promise<ReadonlyMap<string, string>>;
  /** What the user has to know before it goes, even if nothing is lost by it. */
  warning?(): Promise<string | undefined>;
  /**
   * Removes everything from the device, for all tabs. When that would lose anything but what is `givenUp`,
   * nothing happens, and the answer is false.
   */
  remove(givenUp: ReadonlySet<string>): Promise<boolean>;
}

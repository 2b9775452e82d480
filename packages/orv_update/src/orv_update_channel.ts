/** What the installer tells while it works. */
export interface OrvUpdateNews {
  onProgress(progress: { done: number; total: number }): void;
  /** -1: the user has to confirm the installation. 0: it is done. Any other status: it failed. */
  onStatus(news: { status: number; message: string }): void;
}

/** The calls between the updater and whatever installs a build. */
export interface OrvUpdateChannel {
  /** Makes the installer ready; it tells the listener from then on. */
  start(listener: OrvUpdateNews): void;
  /** The version code of the running build, and whether the network costs by what is sent. */
  info(): Promise<{ versionCode: number; metered: boolean }>;
  /** Fetches the build at the address, and gives the session to install it with. */
  stage(given: { url: string }): Promise<number>;
  commit(given: { session: number }): Promise<void>;
  /** Lets the user confirm an installation that waits for it. False when that was refused. */
  confirm(): Promise<boolean>;
}

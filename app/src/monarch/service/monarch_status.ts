import { ChangeNotifier } from "platform";

export interface SyncProgress {
  readonly fetched: number;
  readonly total: number;
}

/** How a sync is getting on. It changes with every page that comes, so it has listeners of its own. */
export class MonarchStatus extends ChangeNotifier {
  #syncing = false;
  #progress: SyncProgress | undefined;
  #error: string | undefined;

  get syncing(): boolean {
    return this.#syncing;
  }

  /** Of the transactions; unset until the first of them have come. */
  get progress(): SyncProgress | undefined {
    return this.#progress;
  }

  /** Why the last sync or sign-in failed. */
  get error(): string | undefined {
    return this.#error;
  }

  begin(): void {
    this.#syncing = true;
    this.fail(undefined);
  }

  advance(progress: SyncProgress): void {
    this.#progress = progress;
    this.notify();
  }

  end(): void {
    this.#syncing = false;
    this.#progress = undefined;
    this.notify();
  }

  fail(error: string | undefined): void {
    this.#error = error;
    this.notify();
  }
}

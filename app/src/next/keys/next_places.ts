import type { OrvAccountInfo } from "orv_auth";
import type { RemoteStorage, SharedStorage } from "orv_db";
import type { SecureKeyVault } from "./key_vault.ts";

/** What surrounds the sealed store. */
export interface NextPlaces {
  /** This device's copy. */
  openStorage(): Promise<SharedStorage>;
  readonly vault: SecureKeyVault;
  readonly session: {
    readonly account: OrvAccountInfo | undefined;
    /** Whether Drive can be reached. */
    readonly syncing: boolean;
    listen(listener: () => void): () => void;
  };
  /** The store's folder in the Drive of whoever is signed in. */
  openDrive(): Promise<RemoteStorage>;
}

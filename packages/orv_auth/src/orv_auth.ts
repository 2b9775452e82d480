import type { HttpClient } from "platform";
import type { GoogleSettings } from "./google_settings.ts";
import type { OrvAccountInfo } from "./orv_account_info.ts";

/**
 * The app's single door to Google. One sign-in is kept per store and browser, sealed, and shared by all
 * tabs; signing in asks for the identity and for Drive at once.
 */
export interface OrvAuth {
  /** Also what `GDriveStorage.create` needs. */
  readonly settings: GoogleSettings;

  /** Fails when the host has no Google client id. */
  initialize(): Promise<void>;

  /**
   * Opens Google's pop-up: call it in the tap itself, before anything is awaited. Fails with a `SignInError`;
   * "canceled" when the user came back without an answer. An answer that comes later still counts: it is
   * told to `listenToAccounts`.
   */
  signIn(): Promise<OrvAccountInfo>;

  /** The account of a sign-in that still holds, without any pop-up. */
  resume(): Promise<OrvAccountInfo | undefined>;

  /**
   * Tells the account after every sign-in, also one of another tab or one that was finished while no tab
   * of the app was left, and undefined after a sign-out. Returns how to stop.
   */
  listenToAccounts(listener: (account: OrvAccountInfo | undefined) => void): () => void;

  /** Whether Drive may be used, without any pop-up. */
  hasAuthorization(): Promise<boolean>;

  /**
   * Asks for Drive in Google's pop-up, so it too belongs in the tap itself. With an account, another one
   * is refused ("otherAccount").
   */
  requestAuthorization(account?: OrvAccountInfo): Promise<void>;

  /** Undefined when nobody is signed in, or Drive was not granted. */
  accessToken(): Promise<string | undefined>;

  /** Takes back a token that was refused, so that the next one is fresh. */
  forgetAccessToken(token: string): Promise<void>;

  /** A client for Drive that stays with the account that it first spoke for. */
  authenticatedClient(): HttpClient;

  /** Who uses Drive through that client; undefined when that cannot be found out. */
  fetchIdentity(client: HttpClient): Promise<OrvAccountInfo | undefined>;

  /** Forgets the sign-in in this browser. The user's other devices stay signed in. */
  signOut(): Promise<void>;
}

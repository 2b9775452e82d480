import type { DriveSettings } from "orv_db";

/** What the host tells the app about Google. */
export interface GoogleSettings extends DriveSettings {
  /** Undefined when the host has none: then there is no Google sign-in. */
  readonly googleClientId?: string;
  readonly googleAuthorizationUrl: string;
}

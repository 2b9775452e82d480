import type { DriveSettings } from "orv_db";

/** What the host tells the app about Google. */
export interface HostGoogleSettings extends DriveSettings {
  /** Undefined when the host's owner has no Google project. */
  readonly googleClientId?: string;
  readonly googleAuthorizationUrl: string;
}

export type GoogleSettings = Required<HostGoogleSettings>;

/** Lets the app see in Drive only what it made itself. */
export const driveScope = "https://www.googleapis.com/auth/drive.file";

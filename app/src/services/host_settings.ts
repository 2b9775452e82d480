import type { HostGoogleSettings } from "orv_auth";
import { HttpError, httpClient, preferences, ValueNotifier } from "platform";
import { asObject } from "../models/index.ts";

export interface HostSettings extends HostGoogleSettings {
  /** Monarch's own site, for people; unset when the host's owner didn't name it. */
  readonly monarchSiteUrl?: string;
  /** Where people connect their banks to SimpleFIN Bridge. */
  readonly bridgeUrl?: string;
  /** What the host has an address for: "monarch", "catalog". An older host doesn't tell. */
  readonly services?: readonly string[];
}

/** Whether the host's owner left out the address of a service, so that nobody is asked for anything in vain. */
export const lacksService = ({ services }: HostSettings, name: string): boolean =>
  services !== undefined && !services.includes(name);

const lastToldKey = "corvane.host";

/** What the host has told last, also before the app was opened; nothing until it ever has. */
export const hostSettings = new ValueNotifier<HostSettings | undefined>(
  preferences.read(lastToldKey, (json) => asObject(json) as unknown as HostSettings),
);

/** What the host tells the app. It can't be had offline, so whoever needs it asks again. */
export async function readHostSettings(): Promise<HostSettings> {
  const { status, body } = await httpClient({ method: "GET", url: "/settings.json" });
  try {
    if (status === 200) {
      const settings: HostSettings = JSON.parse(body);
      hostSettings.value = settings;
      preferences.write(lastToldKey, settings);
      return settings;
    }
  } catch {
    // An answer, but from something else, such as the sign-in page of a hotel's network.
  }
  throw new HttpError("the app's server doesn't answer as it should.", { status });
}

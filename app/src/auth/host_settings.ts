import type { HostGoogleSettings } from "orv_auth";
import { HttpError, httpClient } from "platform";

/** What the host tells the app. It can't be had offline, so whoever needs it asks again. */
export async function readHostSettings(): Promise<HostGoogleSettings> {
  const { status, body } = await httpClient({ method: "GET", url: "/settings.json" });
  if (status !== 200) throw new HttpError("the app's server doesn't answer as it should.", { status });
  return JSON.parse(body);
}

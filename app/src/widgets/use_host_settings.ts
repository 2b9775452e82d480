import { useListened } from "platform/react";
import { useEffect } from "react";
import {
  type HostSettings,
  hostSettings,
  lacksService,
  readHostSettings,
} from "../services/host_settings.ts";

/** Whether it was told since the app was opened. */
let isFresh = false;

/** What the host tells the app, or told it last. */
export function useHostSettings(): HostSettings | undefined {
  const settings = useListened(hostSettings, ({ value }) => value);
  useEffect(() => {
    if (!isFresh) void askHost();
  }, []);
  return settings;
}

/** Whether the host is known to have no way to Monarch. */
export function useLacksMonarch(): boolean {
  const settings = useHostSettings();
  return settings !== undefined && lacksService(settings, "monarch");
}

async function askHost(): Promise<void> {
  try {
    await readHostSettings();
    isFresh = true;
  } catch (error) {
    // What it told last will do; before that, whoever needs it does without.
    if (!hostSettings.value) console.warn("Reading the host's settings failed: ", error);
  }
}

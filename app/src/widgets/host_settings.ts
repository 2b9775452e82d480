import { useListened } from "platform/react";
import { useEffect } from "react";
import {
  type HostSettings,
  hostSettings,
  lacksService,
  readHostSettings,
} from "../services/host_settings.ts";

/** What the host tells the app; nothing until it has, as offline. */
export function useHostSettings(): HostSettings | undefined {
  const settings = useListened(hostSettings, ({ value }) => value);
  useEffect(() => {
    if (hostSettings.value === undefined) void askHost();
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
  } catch (error) {
    console.warn("Reading the host's settings failed: ", error); // whoever needs them does without
  }
}

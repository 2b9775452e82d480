import { ValueNotifier } from "platform";
import { useListened } from "platform/react";
import { useEffect } from "react";
import { type HostSettings, readHostSettings } from "../services/host_settings.ts";

const known = new ValueNotifier<HostSettings | undefined>(undefined);

/** What the host tells the app; nothing until it has, as offline. */
export function useHostSettings(): HostSettings | undefined {
  const settings = useListened(known, ({ value }) => value);
  useEffect(() => {
    if (known.value === undefined) void askHost();
  }, []);
  return settings;
}

async function askHost(): Promise<void> {
  try {
    known.value = await readHostSettings();
  } catch (error) {
    console.warn("Reading the host's settings failed: ", error); // whoever needs them does without
  }
}

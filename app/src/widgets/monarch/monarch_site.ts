import { ValueNotifier } from "platform";
import { useListened } from "platform/react";
import { useEffect } from "react";
import { readHostSettings } from "../../services/host_settings.ts";

const site = new ValueNotifier<string | undefined>(undefined);

/** Where people look at their data in Monarch; unset while the host hasn't told it. */
export function useMonarchSite(): string | undefined {
  const address = useListened(site, ({ value }) => value);
  useEffect(() => {
    if (site.value === undefined) void askHost();
  }, []);
  return address;
}

async function askHost(): Promise<void> {
  try {
    site.value = (await readHostSettings()).monarchSiteUrl?.replace(/\/*$/, "/");
  } catch (error) {
    console.warn("Reading where Monarch's site is failed: ", error); // offline there is nothing to open either
  }
}

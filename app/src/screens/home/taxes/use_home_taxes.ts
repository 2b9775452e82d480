import { ValueNotifier } from "platform";
import { useListened } from "platform/react";
import { useEffect } from "react";
import { MonarchService } from "../../../monarch/index.ts";

type HomeTaxes = typeof import("./home_taxes.ts");

const fetched = new ValueNotifier<HomeTaxes | "missing" | undefined>(undefined);

/**
 * What Home needs to ask about taxes. It comes once Home stands: nobody waits for the tax engine to see what to do
 * today. Where it can't be fetched, Home does without, and tries again when it is next shown.
 */
export function useHomeTaxes(): HomeTaxes | "missing" | undefined {
  useEffect(() => {
    if (!fetched.value || fetched.value === "missing") void fetchTaxes();
  }, []);
  return useListened(fetched, ({ value }) => value);
}

async function fetchTaxes(): Promise<void> {
  try {
    const [taxes] = await Promise.all([import("./home_taxes.ts"), MonarchService.instance.readBalances()]);
    fetched.value = taxes;
  } catch (error) {
    console.warn("The questions about taxes could not be fetched: ", error);
    fetched.value = "missing";
  }
}

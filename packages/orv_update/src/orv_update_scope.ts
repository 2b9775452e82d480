import { createContext, useContext } from "react";
import type { OrvUpdater } from "./orv_updater.ts";

/** The updater of the frame around. */
export const OrvUpdateScope = createContext<OrvUpdater | undefined>(undefined);

/** Undefined outside of a frame, and where the updater is not enabled. */
export function useOrvUpdater(): OrvUpdater | undefined {
  const updater = useContext(OrvUpdateScope);
  return updater?.enabled ? updater : undefined;
}

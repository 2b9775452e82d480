import { useCallback, useSyncExternalStore } from "react";

/**
 * Draws the component again when the window begins or ceases to match. Where only the look differs, CSS does it alone.
 */
export function useMedia(query: string): boolean {
  const listen = useCallback(
    (listener: () => void) => {
      const media = matchMedia(query);
      media.addEventListener("change", listener);
      return () => media.removeEventListener("change", listener);
    },
    [query],
  );
  return useSyncExternalStore(listen, () => matchMedia(query).matches);
}

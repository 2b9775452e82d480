import { useSyncExternalStore } from "react";

const wide = "(min-width: 600px)";

/** Whether the window has room for two columns. */
export const isOrvWideLayout = (): boolean => matchMedia(wide).matches;

/** Draws the component again when the window becomes wide or narrow. Where only the look differs, a media query in CSS does. */
export function useOrvWideLayout(): boolean {
  return useSyncExternalStore(listen, isOrvWideLayout);
}

function listen(listener: () => void) {
  const query = matchMedia(wide);
  query.addEventListener("change", listener);
  return () => query.removeEventListener("change", listener);
}

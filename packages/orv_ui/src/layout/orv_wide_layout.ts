import { useMedia } from "./use_media.ts";

const wide = "(min-width: 600px)";

/** Whether the window has room for two columns. */
export const isOrvWideLayout = (): boolean => matchMedia(wide).matches;

/** Whether the window has room for two columns, followed. */
export const useOrvWideLayout = (): boolean => useMedia(wide);

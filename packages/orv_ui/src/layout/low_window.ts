import { useMedia } from "./use_media.ts";

/** Held upright, a phone's window is only low while its keyboard is open, and nothing may jump then. */
const low = "(max-height: 480px) and (min-aspect-ratio: 5 / 4)";

/**
 * A low window, as that of a phone held sideways or of a laptop at 300 %, has no room for bars that stay and for parts
 * that scroll by themselves: there a tab, page or dialog scrolls as a whole. So what scrolls within one has
 * `min-height: var(--orv-shrinks); overflow: var(--orv-scrolls)`, what lies around that the same `min-height`, and what
 * stays in sight `position: var(--orv-stays)`.
 */
export const lowWindowStyles = {
  ":root": { "--orv-shrinks": "0", "--orv-scrolls": "auto", "--orv-stays": "sticky" },
  [`@media ${low}`]: {
    ":root": { "--orv-shrinks": "max-content", "--orv-scrolls": "visible", "--orv-stays": "static" },
  },
};

/** For who has to know what scrolls: that is another element in a low window. */
export const useLowWindow = (): boolean => useMedia(low);

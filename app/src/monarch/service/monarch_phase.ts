/** How far the link to Monarch is. */
export const MonarchPhase = {
  /** What is kept hasn't been read yet. */
  starting: {},
  /** The browser keeps no data for this app, so there can be none of Monarch's. */
  unavailable: {},
  signedOut: {},
  ready: {},
} as const;
export type MonarchPhase = keyof typeof MonarchPhase;

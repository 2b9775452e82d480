/** The page on which an event is added. */
export interface TimelinePage {
  readonly year: number;
  /** Whether it is still there, after something was asked. */
  readonly isShown: () => boolean;
}

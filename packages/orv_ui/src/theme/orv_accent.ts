/** The colours that make the kit's parts one app's own. */
export interface OrvAccent {
  readonly main: string;
  readonly light: string;
  readonly dark: string;
  /** Text and icons drawn on the accent. */
  readonly onAccent: string;
  readonly gradient: string;
}

/** A typed address as a whole one: without a scheme it gets https. */
export function webAddress(typed: string): string {
  return /^https?:\/\//i.test(typed) ? typed : `https://${typed}`;
}

/** A state as typed, in capitals and without spaces around it; undefined when nothing is left. */
export function stateCode(typed: string): string | undefined {
  return typed.trim().toUpperCase() || undefined;
}

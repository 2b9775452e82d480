const plain = (text: string) => text.trim().toLowerCase();

/** The suggestions that contain the text, in any case. Blanks around it don't count. */
export function containing(suggestions: readonly string[], text: string): readonly string[] {
  const query = plain(text);
  return query ? suggestions.filter((suggestion) => suggestion.toLowerCase().includes(query)) : suggestions;
}

/** What a field offers while the user types: four at most, and nothing once the only one is typed out. */
export function matchesOf(suggestions: readonly string[], text: string): readonly string[] {
  if (!plain(text)) return [];
  const found = containing(suggestions, text);
  return found.length === 1 && found[0]!.toLowerCase() === plain(text) ? [] : found.slice(0, 4);
}

/** The typed text itself, unless a suggestion says the same. */
export function ownValueOf(suggestions: readonly string[], text: string): string | undefined {
  const isKnown = suggestions.some((suggestion) => suggestion.toLowerCase() === plain(text));
  return plain(text) && !isKnown ? text.trim() : undefined;
}

/** What the Enter key takes: a suggestion that is typed out, else the first that begins so, else the text itself. */
export function bestFor(suggestions: readonly string[], text: string): string | undefined {
  const query = plain(text);
  if (!query) return undefined;
  const begins = suggestions.filter((suggestion) => suggestion.toLowerCase().startsWith(query));
  return begins.find((suggestion) => suggestion.toLowerCase() === query) ?? begins[0] ?? text.trim();
}

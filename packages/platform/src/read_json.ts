/** What a text from outside or from an older file says; nothing for one that is missing, damaged, or no JSON. */
export function readJson(text: string | undefined): unknown {
  try {
    return text === undefined ? undefined : JSON.parse(text);
  } catch {
    return undefined;
  }
}

/** What a text says where only an object will do. */
export function readJsonObject(text: string | undefined): { readonly [key: string]: unknown } | undefined {
  const json = readJson(text);
  return typeof json === "object" && json !== null && !Array.isArray(json) ? { ...json } : undefined;
}

/** Words that many names share, so that they name no one. */
const shared = new Set(
  `the and for bank banks first one credit union national federal savings financial trust group capital american
   card cards community company home loan loans service services state`.split(/\s+/),
);

/** A text as words in lower case, each with a blank on both sides. */
export const asWords = (text: string): string =>
  ` ${text
    .toLowerCase()
    .replaceAll(/[^a-z\d]+/g, " ")
    .trim()} `;

/** Whether a text is about an institution: it has its whole name, or the first word that is its own. */
export function namesInstitution(text: string, org: string): boolean {
  const name = asWords(org);
  const own = name.split(" ").find((word) => word.length >= 3 && !shared.has(word));
  if (name.trim() === "") return false;
  return asWords(text).includes(name) || (own !== undefined && asWords(text).includes(` ${own} `));
}

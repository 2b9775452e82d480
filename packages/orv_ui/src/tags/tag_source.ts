/** The tags there are, of whatever type the caller keeps them in. */
export interface TagSource<T> {
  /** Asked anew whenever the picker is drawn, so that a tag created in it shows up at once. */
  allTags: () => readonly T[];
  idOf: (tag: T) => string;
  labelOf: (tag: T) => string;
  /** The key of one of the palette's colours. */
  colorOf: (tag: T) => string | undefined;
  /** Makes a tag of that name, or nothing. */
  onCreate: (name: string) => Promise<T | undefined>;
}

/** The tags whose label contains the query, by label; and whether a new tag may have this name. */
export function searchTags<T>(
  { allTags, labelOf }: Pick<TagSource<T>, "allTags" | "labelOf">,
  search: string,
) {
  const query = search.trim().toLowerCase();
  const all = allTags().map((tag) => ({ tag, name: labelOf(tag).toLowerCase() }));
  const found = all
    .filter(({ name }) => name.includes(query))
    .sort((a, b) => (a.name < b.name ? -1 : a.name > b.name ? 1 : 0))
    .map(({ tag }) => tag);
  return { found, canCreate: query !== "" && all.every(({ name }) => name !== query) };
}

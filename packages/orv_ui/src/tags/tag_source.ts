import { rising, sorted } from "platform";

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

/** The tags whose label contains the query, by label, and the one that has this name; without one it may be made. */
export function searchTags<T>(
  { allTags, labelOf }: Pick<TagSource<T>, "allTags" | "labelOf">,
  search: string,
) {
  const query = search.trim().toLowerCase();
  const nameOf = (tag: T) => labelOf(tag).toLowerCase();
  const found = allTags().filter((tag) => nameOf(tag).includes(query));
  const named = found.find((tag) => nameOf(tag) === query);
  return {
    found: sorted(found, rising(nameOf)),
    named,
    canCreate: query !== "" && named === undefined,
  };
}

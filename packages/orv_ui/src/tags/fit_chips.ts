/** Where a chip stands when all of them are drawn, one line below the other. */
export interface ChipPlace {
  readonly top: number;
  readonly bottom: number;
  readonly end: number;
}

export interface ChipFit {
  /** How many are shown. */
  readonly count: number;
  /** Of the lines that they take. */
  readonly height: number;
  /** Where what tells of the others stands. */
  readonly top: number;
  readonly end: number;
}

/** As many chips as fit into `rows` lines; when some are left, the last one has to end before `roomWithMore`. */
export function fitChips(places: readonly ChipPlace[], rows: number, roomWithMore: number): ChipFit {
  const lines = [...new Set(places.map(({ top }) => top))].slice(0, rows);
  const lastLine = lines.at(-1);
  let count = places.findLastIndex(({ top }) => lines.includes(top)) + 1;
  const { bottom: height = 0 } = places[count - 1] ?? {};
  if (count < places.length) {
    while (count > 1 && places[count - 1]!.top === lastLine && places[count - 1]!.end > roomWithMore) count--;
  }
  const last = places[count - 1];
  const end = last?.top === lastLine ? last?.end : 0;
  return { count, height, top: lastLine ?? 0, end: end ?? 0 };
}

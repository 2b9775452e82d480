import fc from "fast-check";
import { expect, test } from "vitest";
import { checkRandomly } from "../../../../../test/random_runs.ts";
import { PersonalHome } from "../../../models/index.ts";
import { movedInto, movedOutOf, type Place } from "./lived_between.ts";

const addedAt = Temporal.PlainDateTime.from("2024-01-01");
const bought = Temporal.PlainDate.from("2005-01-01");
const homesNow = (main: string) =>
  ["oak", "elm"].map(
    (id) =>
      new PersonalHome({
        id,
        name: id,
        state: "NC",
        use: id === main ? "main" : "second",
        from: bought,
        addedAt,
      }),
  );
const yearStart = (year: number) => Temporal.PlainDate.from({ year, month: 1, day: 1 });

/** Which home was the main one in each year. */
const mainIn = (homes: readonly PersonalHome[], years: readonly number[]) =>
  years.map((year) => {
    const isThen = ({ from, until }: PersonalHome["mainTimes"][number]) =>
      (from?.year ?? 0) <= year && (until?.year ?? 9999) >= year;
    return homes
      .filter(({ mainTimes }) => mainTimes.some(isThen))
      .map(({ id }) => id)
      .join();
  });

const places = fc.constantFrom("oak", "elm", "");

test("moves say the same in whatever order they are entered", async () => {
  const lives = fc.record({
    places: fc.array(places, { minLength: 2, maxLength: 6 }),
    order: fc.array(fc.nat(), { minLength: 6, maxLength: 6 }),
    typedMain: places,
  });
  const isTrue = fc.asyncProperty(lives, async ({ places, order, typedMain }) => {
    const lived = places.filter((place, i) => i === 0 || place !== places[i - 1]);
    // The first place is where one lived before the first move, of 2011.
    const moves = lived.slice(1).map((to, i) => ({ on: yearStart(2011 + i), from: lived[i]!, to }));
    const inOrder = moves.map((move, i) => [order[i]!, move] as const).sort(([a], [b]) => a - b);
    let homes = homesNow(typedMain);
    const known: Temporal.PlainDate[] = [];
    const placeOf = (id: string): Place => (id === "" ? "notMine" : { id });
    for (const [, { on, from, to }] of inOrder) {
      known.push(on);
      const keep = (changed: readonly PersonalHome[]) => {
        homes = homes.map((home) => changed.find(({ id }) => id === home.id) ?? home);
      };
      keep(movedOutOf(placeOf(from), on, homes, known));
      keep(movedInto(placeOf(to), on, homes, known));
    }
    const years = lived.map((_, i) => 2010 + i);
    if (moves.length > 0) expect(mainIn(homes, years)).toEqual(lived);
  });
  await checkRandomly(1000, isTrue);
});

import fc from "fast-check";

/** How many times longer than usual random tests run: `VITE_LONGER=20 npx vitest run …`. */
const longer = Number(import.meta.env.VITE_LONGER ?? 1);

/** Checks a property with that many random cases, or many more when somebody asks for it. */
export function checkRandomly<T>(runs: number, property: fc.IAsyncProperty<T>): Promise<void> {
  return fc.assert(property, { numRuns: Math.ceil(runs * longer) });
}

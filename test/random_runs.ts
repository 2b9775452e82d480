import fc from "fast-check";
import { TestRunner } from "vitest";

/** How many times longer than usual random tests run: `VITE_LONGER=20 npx vitest run …`. */
const longer = Number(import.meta.env.VITE_LONGER ?? 1);

/**
 * Checks a property with that many random cases, or many more when somebody asks for it. One that hangs, or whose failure
 * takes long to make small, ends before the test does, as only then its seed is told.
 */
export function checkRandomly<T>(runs: number, property: fc.IAsyncProperty<T>): Promise<void> {
  const limit = TestRunner.getCurrentTest()!.timeout;
  return fc.assert(property, {
    numRuns: Math.ceil(runs * longer),
    interruptAfterTimeLimit: 0.9 * limit,
    markInterruptAsFailure: true,
  });
}

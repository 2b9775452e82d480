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

/** That many random cases, or many more, for what can only be counted: how often something that rests on a guess is right. */
export function randomCases<T>(count: number, arbitrary: fc.Arbitrary<T>): readonly T[] {
  const seed = Number(import.meta.env.VITE_SEED ?? Math.floor(Math.random() * 1e9));
  TestRunner.getCurrentTest()!.context.onTestFailed(() => console.error(`Again with VITE_SEED=${seed}`));
  return fc.sample(arbitrary, { numRuns: Math.ceil(count * longer), seed });
}

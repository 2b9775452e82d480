import { expect, test } from "vitest";
import { forcedContributionYears } from "./contribution_years.ts";
import { splitInto } from "./split_into.ts";

const deposit = (date: string, amount: number, year?: number) => ({ id: date, date, amount, year });
const forced = (...deposits: readonly ReturnType<typeof deposit>[]) =>
  Object.fromEntries(forcedContributionYears(deposits, () => 7000));

test("a deposit's year is settled when the other has no room for it", () => {
  expect(forced(deposit("2024-08-01", 7000, 2024), deposit("2025-02-10", 1000))).toEqual({
    "2025-02-10": 2025,
  });
  expect(
    forced(deposit("2024-08-01", 2000, 2024), deposit("2025-04-02", 4000), deposit("2025-03-01", 4000)),
  ).toEqual({ "2025-03-01": 2024, "2025-04-02": 2025 });
  expect(forced(deposit("2025-02-10", 1000))).toEqual({});
});

test.each([
  [1000, [600, 399.5, 400], [600, 399.5]],
  [1000, [300, 300, 400], [300, 300, 400]],
  [100.1, [50.05, 49.05], [50.05, 49.05]],
  [1000, [...new Array(12).fill(1), 999], undefined],
  [1000, [1000], undefined],
])("%d is made up of some of %j: %j", (target, amounts, found) => {
  expect(splitInto(target, amounts, (amount) => amount)).toEqual(found);
});

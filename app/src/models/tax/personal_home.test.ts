import { expect, test } from "vitest";
import { PersonalHome } from "./personal_home.ts";

type Values = Partial<ConstructorParameters<typeof PersonalHome>[0]>;
const day = (text: string) => Temporal.PlainDate.from(text);
const addedAt = Temporal.PlainDateTime.from("2024-01-01");
const home = (values: Values = {}) =>
  new PersonalHome({ id: "oak", name: "Oak", state: "NC", use: "main", addedAt, ...values });

const cabin = home({ use: "second" });
const leftIn2020 = home().leftAfter(day("2020-03-31"));
const back = leftIn2020.movedIntoOn(day("2022-01-01"));

test.each<[string, PersonalHome, string]>([
  ["always", home(), "main: –"],
  ["never", cabin, "second: "],
  ["until it was left", leftIn2020, "second: –2020-03-31"],
  ["since it was moved into", cabin.movedIntoOn(day("2024-05-01")), "main: 2024-05-01–"],
  ["twice", back, "main: –2020-03-31, 2022-01-01–"],
  ["twice, and no more", back.leftAfter(day("2023-06-30")), "second: –2020-03-31, 2022-01-01–2023-06-30"],
  [
    "a third time",
    back.leftAfter(day("2023-06-30")).movedIntoOn(day("2025-02-01")),
    "main: –2020-03-31, 2022-01-01–2023-06-30, 2025-02-01–",
  ],
  [
    "for a time that is told later",
    back.movedIntoOn(day("2020-09-01"), day("2020-12-31")),
    "main: –2020-03-31, 2020-09-01–2020-12-31, 2022-01-01–",
  ],
  // As releases stored it that knew one time only.
  [
    "twice, as older records say",
    home({ mainUntil: day("2020-03-31"), mainFrom: day("2022-01-01") }),
    "main: –2020-03-31, 2022-01-01–",
  ],
  ["still, though a last day was left over", home({ mainUntil: day("2020-03-31") }), "main: –"],
])("a home was the main one %s", (_, { use, mainTimes }, expected) => {
  const times = mainTimes.map(({ from, until }) => `${from ?? ""}–${until ?? ""}`);
  expect(`${use}: ${times.join(", ")}`).toBe(expected);
});

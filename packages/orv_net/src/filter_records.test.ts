import { expect, test } from "vitest";
import { filterRecords } from "./filter_records.ts";
import { NetLogRecord } from "./net_log_record.ts";

function record(method: "GET" | "POST", path: string, status?: number): NetLogRecord {
  const made = new NetLogRecord({ method, url: `https://a.example/${path}` });
  if (status) made.answered({ status, headers: {}, body: "" });
  return made;
}

const broken = record("GET", "broken");
broken.failed(new Error("no answer"));
const records = [record("POST", "Cards", 200), record("GET", "404"), record("GET", "gone", 404), broken];

test.each([
  ["", false, ["/Cards", "/404", "/gone", "/broken"]],
  [" post ", false, ["/Cards"]],
  ["404", false, ["/404", "/gone"]],
  ["cards", false, ["/Cards"]],
  ["", true, ["/gone", "/broken"]],
  ["404", true, ["/gone"]],
])("the query %j with failures only %s", (query, failuresOnly, targets) => {
  expect(filterRecords(records, { query, failuresOnly }).map(({ target }) => target)).toEqual(targets);
});

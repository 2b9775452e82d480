import { expect, test } from "vitest";
import * as models from "../models/index.ts";
import { modelRegistry } from "./model_registry.ts";
import { storedExamples } from "./testing/stored_examples.ts";

test("every record type can be read back, and has an example", () => {
  const recordTypes = Object.values(models).flatMap((member) =>
    "recordType" in member ? member.recordType : [],
  );
  expect(Object.keys(modelRegistry)).toEqual(expect.arrayContaining(recordTypes));
  expect(Object.keys(modelRegistry).sort()).toEqual(Object.keys(storedExamples).sort());
});

test.each(Object.entries(storedExamples))(
  "%s reads what is stored and writes the same text",
  (type, fields) => {
    const stored = { __dartModelType: type, ...fields };
    const record = modelRegistry[type]?.(stored);
    expect(JSON.stringify(record?.toJson())).toBe(JSON.stringify(stored));
  },
);

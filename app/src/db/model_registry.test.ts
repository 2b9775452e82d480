import { expect, test } from "vitest";
import { modelRegistry } from "./model_registry.ts";
import { storedExamples } from "./stored_examples.ts";

test("there is an example of every stored type", () => {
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

import { expect, test } from "vitest";
import { CardId } from "./index.ts";

test("what is made of a recurring charge has an id that stands in keys, unless another record has it", () => {
  const id = CardId.of("stream:12@34", []);
  expect(id).toBe(CardId.of("stream:12@34", [{ id: "other" }]));
  expect(`subscription:${id}:price`.split(":")).toEqual(["subscription", id, "price"]);
  expect(CardId.isShared(CardId.of("stream:12@34", [{ id }]))).toBe(false);
});

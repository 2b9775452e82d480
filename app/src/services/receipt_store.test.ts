import { type DbEngine, list, nested, record, text } from "orv_db";
import { expect, test } from "vitest";
import { Receipt } from "../models/index.ts";
import { ReceiptStore } from "./receipt_store.ts";

class Warranty extends record("Warranty", {
  id: text,
  bill: nested(Receipt),
  photos: list(nested(Receipt)),
}) {}

const receipt = (id: string) =>
  Receipt.fromJson({ id, name: `${id}.pdf`, mime: "application/pdf", bytes: 3, addedAt: "2026-01-01" });

test("the receipts of every record are kept, whatever its type is", async () => {
  const warranty = new Warranty({ id: "w", bill: receipt("bill"), photos: [receipt("photo")] });
  let isListed: (path: string) => boolean = () => false;
  const loose = {
    deleteOld: async (listed: typeof isListed) => {
      isListed = listed;
    },
  };
  const engine = { data: new Map([["warranty/w", warranty]]), blobs: { loose } };
  await new ReceiptStore(engine as unknown as DbEngine).tidy();
  expect(["bill", "photo", "other"].map((id) => isListed(receipt(id).path))).toEqual([true, true, false]);
});

import { Specimen } from "orv_ui/gallery";
import { now } from "platform";
import { RentalProperty } from "../../../models/index.ts";
import { exampleTxn } from "../../../monarch/testing/examples.ts";
import type { TaxQuestion } from "../../../tax/index.ts";
import { TaxTile } from "./tax_tile.tsx";

const day = Temporal.PlainDate.from("2026-07-15");
const rental = new RentalProperty({ id: "elm", name: "48 Elm Ave", state: "SC", addedAt: now() });
const txn = exampleTxn({ merchant: "Carolina Roofing", amount: -7800 });
const movers = ["Two Men and a Truck", "Oak Leasing", "U-Haul"].map((merchant, i) =>
  exampleTxn({ id: `${i}`, merchant, amount: -320 }),
);
const split = { live: "NC", work: "DC", from: day, to: day, days: 1, workStateExempt: true };

const questions: readonly TaxQuestion[] = [
  { kind: "profile", key: "tax:profile:1" },
  { kind: "move", key: "tax:profile:2", month: day, txns: movers },
  { kind: "withholding", key: "tax:profile:3", split, year: 2026 },
  {
    kind: "withholding",
    key: "tax:profile:4",
    split: { ...split, work: "SC", workStateExempt: false },
    year: 2026,
  },
  { kind: "paystub", key: "tax:profile:5", employer: "Brightwater", move: day, state: "SC" },
  { kind: "improvement", key: "tax:profile:6", txn, rental },
  { kind: "rentalExpense", key: "tax:profile:7", txn, rentals: [rental] },
  {
    kind: "businessLink",
    key: "tax:profile:8",
    businessId: "b",
    name: "Pine LLC",
    txns: [txn],
    rentals: [rental],
  },
  {
    kind: "businessLink",
    key: "tax:profile:9",
    businessId: "c",
    name: "Reyes Ceramics",
    txns: movers,
    rentals: [],
  },
  { kind: "returns", key: "tax:profile:10", year: 2025 },
];

export default function TaxTiles() {
  return (
    <Specimen name="Questions about taxes">
      {questions.map((question) => (
        <TaxTile key={question.key} question={question} />
      ))}
    </Specimen>
  );
}

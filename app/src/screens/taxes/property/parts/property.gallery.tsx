import HouseIcon from "@mui/icons-material/HouseOutlined";
import { OrvForm, useOrvForm } from "orv_ui";
import { Specimen } from "orv_ui/gallery";
import { useState } from "react";
import { PropertyRecord } from "../../../../catalog/index.ts";
import type { PropertySale } from "../../../../tax/index.ts";
import type { SaleOfYear } from "../../../../tax/person/index.ts";
import { RowNote } from "../../parts/row_note.tsx";
import { TaxCard } from "../../parts/tax_card.tsx";
import { DocumentRow } from "./document_row.tsx";
import { MonarchLinkField } from "./monarch_link_field.tsx";
import { NoteMarks } from "./note_marks.tsx";
import { Offer } from "./offer.tsx";
import { SaleRow } from "./sale_row.tsx";
import { ShareField } from "./share_field.tsx";

const nothing = () => {};
const county = PropertyRecord.fromJson({ fetchedAt: "2026-01-01T08:00", county: "Wake" });
const note = "Escrow paid about $3,200: the tax bill and insurance together.";
const bill = { amount: 1800, approximate: true, source: "countyEstimate" as const };

const sale: PropertySale = {
  realized: 290_000,
  basis: 180_000,
  gain: 110_000,
  unrecaptured1250: 40_000,
  excluded: 0,
  note: undefined,
  taxableGain: 110_000,
  longTerm: true,
  businessLoss: 0,
};
const loss = { ...sale, realized: 170_000, gain: -10_000, taxableGain: 0 };
const sold: SaleOfYear = {
  id: "elm",
  state: "NC",
  business: true,
  title: "Elm",
  soldOn: Temporal.PlainDate.from("2026-06-12"),
  sale,
  missing: undefined,
  missingIn: undefined,
  open: [],
};

export default function PropertyParts() {
  return (
    <>
      <Specimen name="Figures of documents, half of them theirs">
        <TaxCard icon={<HouseIcon />} title="48 Elm Ave" blurb="SC · 50% yours">
          <DocumentRow
            tag="TAX BILL"
            label="Property tax"
            figure={{ typed: undefined, suggestion: bill }}
            share={0.5}
            beside={<NoteMarks note={note} dues="HOA dues on record: $50 a month" county={county} />}
            onTap={nothing}
          />
          <DocumentRow
            tag="1098"
            label="Interest, box 1"
            figure={{ typed: 8000, suggestion: undefined }}
            share={0.5}
            onTap={nothing}
          />
          <RowNote action={{ label: "Add rate", onTap: nothing }}>
            Monarch has no interest rate for Oak Mortgage
          </RowNote>
        </TaxCard>
      </Specimen>
      <Specimen name="Sales">
        <TaxCard title="Sold">
          <SaleRow sale={sold} onTap={nothing} />
          <SaleRow
            sale={{ ...sold, sale: { ...sale, excluded: 70_000, taxableGain: 40_000 } }}
            onTap={nothing}
          />
          <SaleRow sale={{ ...sold, sale: { ...loss, businessLoss: -10_000 } }} onTap={nothing} />
          <SaleRow sale={{ ...sold, sale: loss }} onTap={nothing} />
          <SaleRow sale={{ ...sold, sale: undefined, missing: "the sale price" }} onTap={nothing} />
        </TaxCard>
      </Specimen>
      <Specimen name="In editors">
        <Fields />
      </Specimen>
    </>
  );
}

function Fields() {
  const form = useOrvForm();
  const [id, setId] = useState<string | undefined>("a");
  const [share, setShare] = useState<number | undefined>(50);
  const text = "$75,000: land is 25% of the county's 2020 assessment";
  return (
    <OrvForm form={form}>
      <MonarchLinkField
        label="Mortgage"
        options={[{ id: "a", name: "Oak Mortgage", detail: "Oak Home Loans" }]}
        value={id}
        onChange={setId}
      />
      <MonarchLinkField label="Monarch business" options={[]} value={undefined} onChange={nothing} />
      <ShareField value={share} onChange={setShare} />
      <Offer offer={{ text, value: 75_000 }} onUse={nothing} />
    </OrvForm>
  );
}

import { useState } from "react";
import { Specimen } from "../gallery/specimen.tsx";
import { OrvMoneyField, OrvNumberField } from "./orv_number_field.tsx";
import { OrvTextField } from "./orv_text_field.tsx";

export default function Fields() {
  const [name, setName] = useState("");
  const [notes, setNotes] = useState("Shared with Ana");
  const [cost, setCost] = useState<number | undefined>(15.49);
  const [rate, setRate] = useState<number | undefined>(3);
  const [days, setDays] = useState<number | undefined>();
  return (
    <>
      <Specimen name="Text">
        <OrvTextField label="Name" hint="Netflix, Xbox Game Pass…" value={name} onChange={setName} required />
      </Specimen>
      <Specimen name="Text of several lines">
        <OrvTextField label="Notes" lines={3} value={notes} onChange={setNotes} capitals="sentences" />
      </Specimen>
      <Specimen name="An error of the editor's own">
        <OrvTextField
          label="Name"
          value="Netflix"
          onChange={setName}
          error="You have a subscription of this name"
        />
      </Specimen>
      <Specimen name="Money">
        <OrvMoneyField label="Cost" note="What you are charged each period" value={cost} onChange={setCost} />
      </Specimen>
      <Specimen name="Number with a unit">
        <OrvNumberField label="Rate" suffix="% back" value={rate} onChange={setRate} required />
      </Specimen>
      <Specimen name="Whole number">
        <OrvNumberField label="Days rented" whole value={days} onChange={setDays} />
      </Specimen>
      <Specimen name="Disabled">
        <OrvMoneyField
          label="Value"
          disabled
          value={undefined}
          onChange={setCost}
          note="An ongoing perk pays out no amount."
        />
      </Specimen>
    </>
  );
}

import { useState } from "react";
import { Specimen } from "../gallery/specimen.tsx";
import { OrvDayField } from "./orv_day_field.tsx";
import { OrvMoneyField, OrvNumberField } from "./orv_number_field.tsx";
import { OrvTextField } from "./orv_text_field.tsx";

export default function Fields() {
  const [name, setName] = useState("");
  const [notes, setNotes] = useState("Shared with Ana");
  const [cost, setCost] = useState<number | undefined>(15.49);
  const [rate, setRate] = useState<number | undefined>(3);
  const [days, setDays] = useState<number | undefined>();
  const [day, setDay] = useState<Temporal.PlainDate | undefined>(new Temporal.PlainDate(2025, 3, 5));
  const [bought, setBought] = useState<Temporal.PlainDate>();
  const [odd, setOdd] = useState<Temporal.PlainDate | undefined>(new Temporal.PlainDate(1987, 6, 30));
  const today = Temporal.Now.plainDateISO();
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
      <Specimen name="Day">
        <OrvDayField label="Moved in" value={day} onChange={setDay} last={today} required />
      </Specimen>
      <Specimen name="Empty day">
        <OrvDayField
          label="Bought on"
          note="Blank is the day it was placed in service"
          value={bought}
          onChange={setBought}
        />
      </Specimen>
      <Specimen name="Stored day outside its range">
        <OrvDayField
          label="Changed on"
          value={odd}
          onChange={setOdd}
          first={new Temporal.PlainDate(2000, 1, 1)}
          last={today}
        />
      </Specimen>
      <Specimen name="Disabled">
        <OrvMoneyField
          label="Value"
          disabled
          value={undefined}
          onChange={setCost}
          note="An ongoing perk pays out no amount. Pick a period to give it a figure."
        />
      </Specimen>
    </>
  );
}

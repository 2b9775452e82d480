import { OrvInterval, repeatingUnits } from "platform";
import { useState } from "react";
import { Specimen } from "../gallery/specimen.tsx";
import { OrvFieldRow } from "./orv_field_row.tsx";
import { OrvIntervalField } from "./orv_interval_field.tsx";
import { OrvMoneyField } from "./orv_number_field.tsx";

export default function Intervals() {
  const [billed, setBilled] = useState<OrvInterval | undefined>(new OrvInterval("month", 3));
  const [window, setWindow] = useState<OrvInterval>();
  const [period, setPeriod] = useState<OrvInterval | undefined>(new OrvInterval("quarter", 2));
  const [once, setOnce] = useState<OrvInterval | undefined>(new OrvInterval("oneTime"));
  return (
    <>
      <Specimen name="Every few months">
        <OrvIntervalField label="Billed" prefix="Every" value={billed} onChange={setBilled} />
      </Specimen>
      <Specimen name="No interval">
        <OrvIntervalField
          label="Within"
          prefix="Within"
          noneLabel="No deadline"
          note="Counted from the day the account opened. Leave it at no deadline if the offer has none to track."
          value={window}
          onChange={setWindow}
        />
      </Specimen>
      <Specimen name="A unit that doesn't repeat">
        <OrvIntervalField
          label="Period"
          units={["oneTime", ...repeatingUnits, "ongoing"]}
          value={once}
          onChange={setOnce}
        />
      </Specimen>
      <Specimen name="Beside an amount, compact">
        <OrvFieldRow columns="4fr 5fr" note="What the issuer says it is worth, and how often it renews.">
          <OrvMoneyField label="Value" value={200} onChange={() => {}} />
          <OrvIntervalField label="Period" compact value={period} onChange={setPeriod} />
        </OrvFieldRow>
      </Specimen>
      <Specimen name="Disabled">
        <OrvIntervalField label="Billed" prefix="Every" disabled value={billed} onChange={setBilled} />
      </Specimen>
    </>
  );
}

import { OrvChoiceButtons, OrvDayField, OrvEditDialog, OrvMoneyField, openDialog, optionsOf } from "orv_ui";
import { useState } from "react";
import { HomeEnd, type PersonalHome } from "../../../../models/index.ts";
import { CorvaneStore } from "../../../../services/corvane_store.ts";
import { SaleFields } from "./end_rental.tsx";

interface Suggested {
  readonly how?: HomeEnd;
  readonly day?: Temporal.PlainDate;
}

/** Asks when a home was sold or became a rental. */
export const editHomeEnd = (home: PersonalHome, suggested: Suggested = {}): Promise<void> =>
  openDialog<void>(<EndDialog home={home} suggested={suggested} />);

function EndDialog({ home, suggested }: { home: PersonalHome; suggested: Suggested }) {
  const [how, setHow] = useState(suggested.how ?? home.endedAs);
  const [day, setDay] = useState(suggested.day ?? home.until);
  const [sale, setSale] = useState({ salePrice: home.salePrice, saleCosts: home.saleCosts });
  const [valueThen, setValueThen] = useState<number>();
  return (
    <OrvEditDialog
      title={home.name}
      what="change"
      onSave={() => CorvaneStore.instance.endHome(home, { how: how!, day: day!, valueThen, ...sale })}
    >
      <OrvChoiceButtons
        label="What became of it"
        options={optionsOf(HomeEnd)}
        required
        value={how}
        onChange={setHow}
      />
      <OrvDayField
        label={how === "rented" ? "Last day it was your home" : "Sold on"}
        required
        value={day}
        onChange={setDay}
      />
      {how === "sold" && <SaleFields value={sale} onChange={setSale} />}
      {how === "rented" && (
        <OrvMoneyField label="Its value then (optional)" value={valueThen} onChange={setValueThen} />
      )}
    </OrvEditDialog>
  );
}

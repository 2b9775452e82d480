import {
  OrvChoiceButtons,
  OrvChoiceField,
  OrvDayField,
  OrvEditDialog,
  OrvMoneyField,
  openDialog,
  optionsOf,
} from "orv_ui";
import { useListened } from "platform/react";
import { useState } from "react";
import { RentalEnd, type RentalProperty } from "../../../../models/index.ts";
import { CorvaneStore } from "../../../../services/corvane_store.ts";

/** Asks when and how a rental stopped being one; which one, too, unless it is given. */
export const stopRenting = (rental?: RentalProperty): Promise<void> =>
  openDialog<void>(<StopDialog rental={rental} />);

function StopDialog({ rental }: { rental: RentalProperty | undefined }) {
  const store = CorvaneStore.instance;
  const rentals = useListened(store, ({ rentals }) => rentals);
  const inService = rentals.filter(({ outOfService }) => !outOfService);
  const [chosen, setChosen] = useState(rental ?? inService[0]);
  const [day, setDay] = useState(chosen?.outOfService);
  const [how, setHow] = useState(chosen?.endedAs);
  const [typedSale, setSale] = useState<Sale>();
  const sale = typedSale ?? { salePrice: chosen?.salePrice, saleCosts: chosen?.saleCosts };

  return (
    <OrvEditDialog
      title="Stopped renting"
      what="change"
      canSave={chosen !== undefined}
      onSave={() => store.applyStop(chosen!, day!, how!, sale)}
    >
      {!rental && (
        <OrvChoiceField
          label="Property"
          required
          options={inService.map((value) => ({ value, label: value.name }))}
          value={chosen}
          onChange={setChosen}
        />
      )}
      <OrvDayField
        label="Last day it was a rental"
        note="The day it stopped being offered for rent"
        required
        value={day}
        onChange={setDay}
      />
      <OrvChoiceButtons
        label="What then"
        options={optionsOf(RentalEnd)}
        note={how && RentalEnd[how].detail}
        required
        value={how}
        onChange={setHow}
      />
      {how === "sold" && <SaleFields value={sale} onChange={setSale} />}
      <p>
        Its Monarch transactions for 60 days after stay the rental's (a last rent, a deposit back, the
        cleanup), listed to move to personal where one was not. Loan payments after it are the home's.
      </p>
    </OrvEditDialog>
  );
}

interface Sale {
  readonly salePrice: number | undefined;
  readonly saleCosts: number | undefined;
}

/** What a sale brought. An emptied field keeps what was stored. */
export const SaleFields = ({ value, onChange }: { value: Sale; onChange: (sale: Sale) => void }) => (
  <>
    <OrvMoneyField
      label="Sale price"
      value={value.salePrice}
      onChange={(salePrice) => onChange({ ...value, salePrice })}
    />
    <OrvMoneyField
      label="Selling costs (commissions, closing)"
      value={value.saleCosts}
      onChange={(saleCosts) => onChange({ ...value, saleCosts })}
    />
  </>
);

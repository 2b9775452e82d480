import { Specimen } from "orv_ui/gallery";
import { OrvInterval } from "platform";
import { useState } from "react";
import { DiscountButton } from "./discount_button.tsx";
import { DiscountDraft } from "./discount_draft.ts";

const month = new OrvInterval("month");
const drafts = {
  None: DiscountDraft.none,
  "Money off": new DiscountDraft({ amount: 5, interval: month }),
  "From a card that is gone": new DiscountDraft({ amount: 5, interval: month, source: "card/gone" }),
};

export default function Discounts() {
  return Object.entries(drafts).map(([name, draft]) => (
    <Specimen key={name} name={name}>
      <Field first={draft} />
    </Specimen>
  ));
}

function Field({ first }: { first: DiscountDraft }) {
  const [draft, setDraft] = useState(first);
  return (
    <DiscountButton
      draft={draft}
      noun="cost"
      charge={() => ({ amount: 15.49, interval: month })}
      onChanged={setDraft}
    />
  );
}

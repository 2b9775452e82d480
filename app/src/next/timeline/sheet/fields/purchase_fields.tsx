import { OrvChoiceField, OrvMoneyField } from "orv_ui";
import { memoLast } from "platform";
import type { EventForm } from "../event_form.ts";
import { newLoan } from "../event_values.ts";
import type { EventFields } from "../use_event_fields.ts";
import { NewLoanFields } from "./new_loan_fields.tsx";

const withNoneAndNew = memoLast((loans: EventForm["loans"]) => [
  { value: undefined, label: "None" },
  ...loans,
  { value: newLoan, label: "New mortgage" },
]);

/** What a home cost, and the mortgage on it. */
export function PurchaseFields(fields: EventFields) {
  const { form, field } = fields;
  const { landNote } = form.values;
  return (
    <>
      <OrvMoneyField
        label={form.acquisition === "bought" ? "Price" : "Value when inherited"}
        {...field("price")}
      />
      <OrvMoneyField label="Land value" note={landNote} {...field("land")} />
      <OrvChoiceField
        label="Mortgage"
        options={withNoneAndNew(form.loans)}
        {...field("loan")}
        value={form.loan}
      />
      {form.loan === newLoan && <NewLoanFields {...fields} />}
    </>
  );
}

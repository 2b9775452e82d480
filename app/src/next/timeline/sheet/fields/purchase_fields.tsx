import { OrvChoiceField, OrvMoneyField } from "orv_ui";
import { newLoan } from "../event_values.ts";
import type { EventFields } from "../use_event_fields.ts";
import { NewLoanFields } from "./new_loan_fields.tsx";

/** What a home cost, and the mortgage on it. */
export function PurchaseFields(fields: EventFields) {
  const { form, set, field } = fields;
  const { landNote, loanName, address } = form.values;
  const chooseLoan = (loan: string | undefined) =>
    set({ loan, ...(loan === newLoan && !loanName.trim() && { loanName: address.street.trim() }) });
  return (
    <>
      <OrvMoneyField
        label={form.acquisition === "bought" ? "Price" : "Value when inherited"}
        {...field("price")}
      />
      <OrvMoneyField label="Land value" note={landNote} {...field("land")} />
      <OrvChoiceField
        label="Mortgage"
        options={[
          { value: undefined, label: "None" },
          ...form.loans,
          { value: newLoan, label: "New mortgage" },
        ]}
        value={form.loan}
        onChange={chooseLoan}
      />
      {form.loan === newLoan && <NewLoanFields {...fields} />}
    </>
  );
}

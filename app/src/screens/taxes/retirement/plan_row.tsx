import { OrvChoiceButtons, OrvEditDialog, OrvSwitchField, openDialog, optionsOf } from "orv_ui";
import { useState } from "react";
import { GovernmentPlan } from "../../../tax/index.ts";
import { formKey, isBailey, planNumbers, planOf } from "../../../tax/person/index.ts";
import { answer } from "../parts/answer.ts";
import { CheckRow } from "../parts/check_row.tsx";
import { saveAmounts } from "../parts/save_amounts.ts";
import type { TaxPageProps } from "../tax_page_props.ts";

interface Props extends TaxPageProps {
  payerId: string;
}

/** Whether a payer is a government's plan, which some states tax less. */
export function PlanRow(props: Props) {
  const { person, year, payerId } = props;
  const taxYear = person.taxYears.get(year);
  const plan = planOf(taxYear, payerId);
  const exempt = isBailey(taxYear, payerId) ? " · Bailey: N.C. exempts it" : "";
  return (
    <CheckRow
      mark={plan ? "done" : "open"}
      tag="PLAN"
      caption={plan ? `${GovernmentPlan[plan].label}${exempt}` : "A government plan?"}
      onTap={() => openDialog(<PlanDialog {...props} />)}
    />
  );
}

function PlanDialog({ person, year, payerId }: Props) {
  const taxYear = person.taxYears.get(year);
  const [plan, setPlan] = useState(planOf(taxYear, payerId) ?? "none");
  const [bailey, setBailey] = useState(isBailey(taxYear, payerId));
  const save = () =>
    answer(year, GovernmentPlan[plan].label, () =>
      saveAmounts(year, {
        [formKey(payerId, "gov")]: planNumbers[plan],
        [formKey(payerId, "bailey")]: plan !== "none" && bailey ? 1 : 0,
      }),
    );
  return (
    <OrvEditDialog title="What the plan is" onSave={save}>
      <OrvChoiceButtons label="Plan" options={optionsOf(GovernmentPlan)} value={plan} onChange={setPlan} />
      {plan !== "none" && (
        <OrvSwitchField
          label="Five years in it by 12 August 1989"
          note="N.C.'s Bailey settlement: N.C. then taxes none of it"
          value={bailey}
          onChange={setBailey}
        />
      )}
    </OrvEditDialog>
  );
}

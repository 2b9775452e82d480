import type { TaxYear } from "../../../models/index.ts";
import type { GovernmentPlan } from "../../worksheets/pensions.ts";

/** The key of a typed figure of a 1099-R, by the id of its account or payer. */
export const formKey = (id: string, box: string) => `1099r.${id}.${box}`;

/** The government plans by the number that is kept for each. */
export const planNumbers = { none: 0, federal: 1, stateLocal: 2 } as const satisfies {
  readonly [P in GovernmentPlan]: number;
};

/** What was answered about a payer's plan; undefined while it wasn't. */
export function planOf(taxYear: TaxYear | undefined, payerId: string) {
  const plan = taxYear?.amount(formKey(payerId, "gov"));
  if (plan === undefined) return undefined;
  const [name = "none"] = Object.entries(planNumbers).find(([, number]) => number === plan) ?? [];
  return name as GovernmentPlan;
}

/** Whether North Carolina's settlement covers a payer's plan. */
export const isBailey = (taxYear: TaxYear | undefined, payerId: string) =>
  taxYear?.amount(formKey(payerId, "bailey")) === 1 && (planOf(taxYear, payerId) ?? "none") !== "none";

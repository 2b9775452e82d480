import { type FilingStatus, value } from "../../models/index.ts";
import { byStatusJson } from "./by_status.ts";
import { byYear, nearestKnownYear } from "./known_years.ts";
import type { ChildDeductionRow, StateFigures } from "./state_figures.ts";
import { bracketsJson, taxByBrackets } from "./tax_by_brackets.ts";

/** The figures of one state for a year, and what follows from them alone. */
export class StateRules extends value<StateFigures>() {
  /** Undefined for a state whose return isn't worked out here. */
  static of(code: string, year: number): StateRules | undefined {
    const rules = rulesOf(year).get(code);
    return rules && year !== nearestKnownYear(year) ? new StateRules({ ...rules, published: false }) : rules;
  }

  standardFor(status: FilingStatus, agi: number): number {
    const full = this.standardDeduction[status];
    const from = this.deductionPhaseFromAgi?.[status];
    const goneAt = this.deductionGoneAtAgi?.[status];
    if (from === undefined || goneAt === undefined || agi <= from) return full;
    if (agi >= goneAt) return 0;
    const lost = (full * (agi - from)) / (goneAt - from);
    const step = this.deductionPhaseRoundDownTo;
    return Math.max(0, full - (step > 0 ? Math.floor(lost / step) * step : lost));
  }

  perChild(status: FilingStatus, agi: number): number {
    return this.childDeduction?.[status].find(({ agiUpTo }) => agi <= agiUpTo)?.perChild ?? 0;
  }

  tax(income: number): number {
    return taxByBrackets(this.brackets, this.rates, income);
  }

  toJson(): { readonly [key: string]: unknown } {
    return {
      name: this.name,
      form: this.form,
      method: this.method,
      published: this.published,
      brackets: bracketsJson(this.brackets, this.rates),
      standard_deduction: byStatusJson(this.standardDeduction),
      deduction: this.deduction,
      ...(this.standardDeductionNotAllowed && {
        federal_standard_deduction_not_allowed: byStatusJson(this.standardDeductionNotAllowed),
      }),
      home_itemized_cap: this.homeItemizedCap ?? null,
      property_tax_cap: this.propertyTaxCap ?? null,
      ...(this.deductionPhaseFromAgi && {
        deduction_phase_from_agi: byStatusJson(this.deductionPhaseFromAgi),
      }),
      ...(this.deductionGoneAtAgi && { deduction_gone_at_agi: byStatusJson(this.deductionGoneAtAgi) }),
      deduction_phase_round_down_to: this.deductionPhaseRoundDownTo,
      dependent_exemption: this.dependentExemption,
      ...(this.childDeduction && { child_deduction: childDeductionJson(this.childDeduction) }),
      long_term_gain_exclusion: this.longTermGainExclusion,
      taxes_other_states_bonds: this.taxesOtherStatesBonds,
    };
  }
}

function childDeductionJson(rowsByStatus: { readonly [status: string]: readonly ChildDeductionRow[] }) {
  const rowJson = ({ agiUpTo, perChild }: ChildDeductionRow) => ({ agi_up_to: agiUpTo, per_child: perChild });
  return Object.fromEntries(
    Object.entries(rowsByStatus).map(([status, rows]) => [status, rows.map(rowJson)]),
  );
}

const rulesOf = byYear(
  ({ states }) => new Map(Object.values(states).map((figures) => [figures.code, new StateRules(figures)])),
);

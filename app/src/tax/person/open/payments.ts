import { Formats, usStates } from "../../../models/index.ts";
import { wholeDollars } from "../../whole_dollars.ts";
import { paymentSaid } from "../change.ts";
import type { Granted } from "../granted.ts";
import { officePayments } from "../returns/office_payments.ts";
import { uncountedEstimates } from "../returns/uncounted_estimates.ts";
import type { TaxPerson } from "../tax_person.ts";

/** What went to tax offices, and counts on no return yet. */
export function openPayments(person: TaxPerson, year: number): readonly Granted[] {
  const paid = officePayments(person, year).filter(({ use }) => use?.year === year);
  const opens = { section: "profile", about: "payments" } as const;
  const estimates = [...uncountedEstimates(person, year)].map(([office, more]) => {
    const open = paid.filter((it) => it.office === office && it.use?.kind === "estimated" && !it.mark);
    return {
      key: `${year} estimates ${office}`,
      text: `Monarch saw ${wholeDollars(more)} more sent to ${officeName(office)}`,
      answers: [
        {
          label: `Estimated tax for ${year}`,
          detail: "Counts as paid",
          changes: open.map(({ txn }) => paymentSaid(txn.id, "estimated")),
        },
        { label: "Something else", detail: "Say what each payment was for", opens, changes: [] },
      ],
    };
  });
  const unclear = paid.filter(({ use }) => use?.kind === undefined);
  const [first, ...others] = unclear;
  if (!first) return estimates;
  const { txn, office, day } = first;
  const text =
    others.length === 0
      ? `What was the ${wholeDollars(-txn.amount)} to ${officeName(office)} on ${Formats.day(day)} for?`
      : `What were ${unclear.length} payments to tax offices for?`;
  return [...estimates, { key: `${year} payments`, text, answers: [{ label: "Say it", opens }] }];
}

const officeName = (office: string) => (office === "IRS" ? "the IRS" : usStates[office]);

import { roundHalfAway } from "platform";
import { Formats } from "../../../models/index.ts";
import {
  type SocialSecurityWorksheet,
  type SsaDeductions,
  type SsaPayment,
  standardPartB,
  typicalBenefit,
  wholeDollars,
} from "../../../tax/index.ts";
import type { SsaYear } from "../../../tax/person/index.ts";

const cents = Formats.moneyExact;
const percent = (rate: number) => `${roundHalfAway(rate * 100)}%`;
const dayOf = ({ txn }: SsaPayment) => Formats.day(Temporal.PlainDate.from(txn.date));

/** What Monarch saw of the year's benefits. */
export function paymentsText({ all, leftOut, form }: SsaYear): string {
  if (all.length === 0) return "No payments in Monarch";
  const some = leftOut.size > 0 ? `${form.payments.length} of ` : "";
  const benefit = typicalBenefit(form);
  const monthly = benefit === undefined ? "" : ` · ${cents(benefit)} a month before deductions`;
  return `${some}${all.length} payment${all.length === 1 ? "" : "s"} in Monarch${monthly}`;
}

/** What is taken out of each payment. */
export function deductionsText({ partB, partD, rate }: SsaDeductions, year: number): string {
  const premium =
    partB === undefined
      ? `Part B ${cents(standardPartB(year))}/mo from 65`
      : partB === 0
        ? "No Part B taken out"
        : `Part B ${cents(partB)}/mo`;
  const other = partD === 0 ? [] : [`other Medicare ${cents(partD)}/mo`];
  return [premium, ...other, rate === 0 ? "no tax withheld" : `${percent(rate)} withheld`].join(" · ");
}

/** How the SSA-1099 was worked out from the deposits. */
export function ssaWorking({ form, deductions: { rate } }: SsaYear): string {
  const { paid, repaid, net, withheld, partB, partD, payments, repayments } = form;
  return [
    `Box 3, benefits paid: ${cents(paid)}`,
    ...runsOf(payments).map((run) => `  ${runText(run)}`),
    ...(repayments.length > 0 ? [`Box 4, repaid: ${cents(repaid)}`] : []),
    `Box 5, net benefits: ${cents(net)}`,
    `Box 6, federal tax withheld: ${cents(withheld)} (${rate === 0 ? "no W-4V" : `${percent(rate)} W-4V`})`,
    ...(partB === 0 ? [] : [`Medicare Part B taken out: ${cents(partB)}`]),
    ...(partD === 0 ? [] : [`Other Medicare premiums taken out: ${cents(partD)}`]),
  ].join("\n");
}

type Run = readonly [SsaPayment, ...SsaPayment[]];

/** Payments in a row that are the same in everything but their day. */
function runsOf(payments: readonly SsaPayment[]): readonly Run[] {
  const figures = ["deposit", "gross", "partB", "partD", "withheld"] as const;
  const runs: [SsaPayment, ...SsaPayment[]][] = [];
  for (const payment of payments) {
    const run = runs.at(-1);
    if (run && figures.every((figure) => run[0][figure] === payment[figure])) run.push(payment);
    else runs.push([payment]);
  }
  return runs;
}

function runText(run: Run): string {
  const [first] = run;
  const { deposit, gross, partB, partD, withheld, exact } = first;
  const head =
    run.length === 1 ? dayOf(first) : `${run.length} payments, ${dayOf(first)} – ${dayOf(run.at(-1)!)}`;
  const parts = [
    `${cents(deposit)} landed`,
    partB !== 0 && `${cents(partB)} Part B`,
    partD !== 0 && `${cents(partD)} other Medicare`,
    withheld !== 0 && `${cents(withheld)} withheld`,
  ].filter(Boolean);
  const doubt = exact ? "" : " (not a whole-dollar benefit: check what is taken out)";
  return `${head}: ${parts.join(" + ")} = ${cents(gross)}${doubt}`;
}

/** How the taxable part of the benefits was found. */
export function taxableWorking(worksheet: SocialSecurityWorksheet): string {
  const { benefits, otherIncome, taxExemptInterest, adjustments, provisionalIncome } = worksheet;
  const { base, additional, taxable } = worksheet;
  const over = provisionalIncome - base;
  const past = over > additional ? over - additional : 0;
  const most =
    past > 0 ? `, and 85% of the ${wholeDollars(past)} past ${wholeDollars(base + additional)}` : "";
  return [
    `Half of the benefits: ${wholeDollars(benefits / 2)}`,
    `+ everything else in income: ${wholeDollars(otherIncome)}`,
    taxExemptInterest !== 0 && `+ tax-exempt interest: ${wholeDollars(taxExemptInterest)}`,
    adjustments !== 0 && `− adjustments: ${wholeDollars(adjustments)}`,
    `= ${wholeDollars(provisionalIncome)}, against ${wholeDollars(base)}`,
    ...(over <= 0
      ? ["Under it: none taxable"]
      : [
          `Half of the first ${wholeDollars(Math.min(over, additional))} over it${most}`,
          `Taxable: ${wholeDollars(taxable)} — never more than 85% of the benefits (${wholeDollars(benefits * 0.85)})`,
        ]),
  ]
    .filter(Boolean)
    .join("\n");
}

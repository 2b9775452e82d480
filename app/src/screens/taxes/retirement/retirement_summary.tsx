import { askNumber, OrvRow, pickOption } from "orv_ui";
import { sumMoney } from "platform";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { wholeDollars } from "../../../tax/index.ts";
import {
  basisKeys,
  pensionYears,
  type RetirementYear,
  type SaverYear,
  ssaYear,
} from "../../../tax/person/index.ts";
import { answer } from "../parts/answer.ts";
import { CheckRow } from "../parts/check_row.tsx";
import { RowNote } from "../parts/row_note.tsx";
import { saveAmounts } from "../parts/save_amounts.ts";
import type { TaxPageProps } from "../tax_page_props.ts";

interface Props extends TaxPageProps {
  retirement: RetirementYear;
}

/** What the year's savings come to: what is within the limits, what is deducted, and what is taxed. */
export function retirementSummary(props: Props) {
  const { person, year, retirement } = props;
  const { accounts, deferrals, savers } = retirement;
  if (accounts.length === 0 && deferrals === 0) {
    if (ssaYear(person, year).isLikely || pensionYears(person, year).length > 0) return [];
    const text = person.hasBank
      ? "No retirement accounts in Monarch, and no 401(k) on a W-2."
      : "Connect Monarch to see your retirement accounts.";
    return [<OrvRow key="none" title={text} saysAll />];
  }
  const rows = savers.map((it) => saverRows(it, props));
  return [deferrals > 0 && <Deferrals key="deferrals" {...props} />, ...rows.flat(), ...notes(retirement)];
}

function Deferrals({ year, retirement: { deferrals, deferralLimit } }: Props) {
  const over = deferrals - deferralLimit;
  return (
    <CheckRow
      mark={over > 0 ? "open" : "done"}
      tag="401(K)"
      caption={
        over > 0
          ? `Over the limit by ${wholeDollars(over)}: take it out by 15 Apr ${year + 1}`
          : `Deferrals within the ${wholeDollars(deferralLimit)} limit`
      }
      amount={deferrals}
    />
  );
}

/** One person's IRAs; of a couple, each is named. */
function saverRows({ saver, contributions, basis }: SaverYear, props: Props) {
  const { person, year } = props;
  const { traditional, deducted, nondeductible, nondeductibleChosen, backdoor } = contributions;
  const isAnswered = person.taxYears.get(year)?.iraNondeductible !== undefined;
  const why = backdoor && !isAnswered ? ": converted, a backdoor Roth" : "";
  return [
    traditional > 0 && (
      <CheckRow
        key={`ira ${saver.id}`}
        mark={isAnswered || backdoor ? "done" : "open"}
        tag="IRA"
        caption={
          nondeductibleChosen
            ? `${wholeDollars(nondeductible)} nondeductible${why}`
            : `Deducted ${wholeDollars(deducted)} of ${wholeDollars(traditional)}`
        }
        detail={saver.name}
        onTap={() => askIraDeduction(contributions, props)}
      />
    ),
    (basis.carried > 0 || basis.end > 0 || saver.iras.length > 0) && (
      <CheckRow
        key={`8606 ${saver.id}`}
        mark={basis.waits || basis.isMissing ? "open" : "done"}
        tag="8606"
        caption={basisText(basis, year)}
        detail={saver.name}
        amount={basis.carried}
        onTap={() => askBasis(saver, basis, year)}
      />
    ),
  ];
}

function basisText(basis: SaverYear["basis"], year: number): string {
  if (basis.isMissing) return `What was your after-tax basis at the end of ${year - 1}?`;
  if (basis.waits) return "Basis waits on a contribution's year";
  return [
    `Basis in ${wholeDollars(basis.carried)}${basis.isTyped ? ", typed" : ` from ${year - 1}`}`,
    basis.converted > 0 && `converted ${wholeDollars(basis.converted)}`,
    `out ${wholeDollars(basis.end)}`,
  ]
    .filter(Boolean)
    .join(" · ");
}

/** What follows from all of it for the return. */
function notes({ savers, totals }: RetirementYear) {
  const sumOf = (figure: "deducted" | "nondeductible" | "rothExcess") =>
    sumMoney(savers, ({ contributions }) => contributions[figure]);
  const [deducted, nondeductible, excess] = [sumOf("deducted"), sumOf("nondeductible"), sumOf("rothExcess")];
  const contributed = [
    deducted > 0 && `IRA deduction ${wholeDollars(deducted)}`,
    nondeductible > 0 && `${wholeDollars(nondeductible)} nondeductible — basis on Form 8606`,
    excess > 0 && `Roth over the income limit by ${wholeDollars(excess)}: 6% a year until removed`,
  ].filter(Boolean);
  const taken = [
    `Taxable distributions ${wholeDollars(totals.taxable)}`,
    totals.earlyTax > 0 && `10% early tax ${wholeDollars(totals.earlyTax)}`,
  ].filter(Boolean);
  return [
    contributed.length > 0 && (
      <RowNote key="contributed" isWarning={excess > 0}>
        {contributed.join(" · ")}
      </RowNote>
    ),
    (totals.taxable > 0 || totals.earlyTax > 0) && <RowNote key="taken">{taken.join(" · ")}</RowNote>,
  ];
}

const choices = [
  { value: false, label: "Deduct what the limits allow", detail: "An ordinary traditional IRA." },
  {
    value: true,
    label: "Nondeductible (backdoor Roth)",
    detail: "Basis on Form 8606, so its conversion to Roth is not taxed.",
  },
] as const;

async function askIraDeduction(
  { traditional, backdoor }: SaverYear["contributions"],
  { person, year }: Props,
) {
  const value = person.taxYears.get(year)?.iraNondeductible;
  const byItself = {
    value: undefined,
    label: "Decide by itself",
    detail: backdoor ? "It was converted, so: nondeductible." : "Nothing converted, so: deducted.",
  };
  const choice = await pickOption({
    title: `Your ${wholeDollars(traditional)} traditional IRA contribution`,
    options: [...choices, byItself],
    value,
  });
  if (!choice || choice.value === value) return;
  await answer(year, choice.label, () =>
    CorvaneStore.instance.editTaxYear(year, (it) => it.copyWith({ iraNondeductible: choice.value })),
  );
}

/** The key of a couple's own comes first, and what was typed without one goes with it. */
function askBasis(saver: SaverYear["saver"], { carried, isTyped }: SaverYear["basis"], year: number) {
  const [key, ...former] = basisKeys(saver);
  const save = (value: number | undefined) =>
    saveAmounts(year, { ...Object.fromEntries(former.map((it) => [it, undefined])), [key!]: value });
  return askNumber({
    title: `Basis carried into ${year}`,
    label: "Amount",
    note: `Form 8606 line 2: your ${year - 1} return's line 14. Blank carries it forward from Monarch`,
    prefix: "$",
    required: true,
    value: isTyped ? carried : undefined,
    suggestion: isTyped ? undefined : { label: `Use Monarch's ${wholeDollars(carried)}`, value: carried },
    onSave: save,
  });
}

import EditIcon from "@mui/icons-material/EditOutlined";
import GuessIcon from "@mui/icons-material/LightbulbOutlined";
import Button from "@mui/material/Button";
import { askNumber, OrvIconButton, OrvRow, useAction } from "orv_ui";
import { now } from "platform";
import { RetirementAccountInfo, RetirementKind } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { wholeDollars } from "../../../tax/index.ts";
import {
  type AccountYear,
  beforeDeadline,
  formKey,
  type Movement,
  type TaxPerson,
} from "../../../tax/person/index.ts";
import { AccountBadge, retirementBadges } from "../parts/account_badge.tsx";
import { answer } from "../parts/answer.ts";
import { CheckRow } from "../parts/check_row.tsx";
import { FormRow } from "../parts/form_row.tsx";
import { FormsButton } from "../parts/forms_button.tsx";
import { saveAmounts } from "../parts/save_amounts.ts";
import { TaxCard } from "../parts/tax_card.tsx";
import type { TaxPageProps } from "../tax_page_props.ts";
import { askFormBoxes } from "./ask_form_boxes.ts";
import { editAccountKind } from "./edit_account_kind.tsx";
import rowStyles from "./movement_row.module.css";
import { MovementRow } from "./movement_row.tsx";

interface Props extends TaxPageProps {
  of: AccountYear;
  /** Contributions of which nobody has said for which year they count. */
  undecided: readonly Movement[];
}

/** A retirement account's year: what it is, what went in and out, and what its forms will say. */
export function AccountCard({ of, undecided, person, year }: Props) {
  const { account, kind, isGuess, contributed, outflow, moved } = of;
  const listed = moved.filter((it) => !undecided.includes(it) && isListed(it, year));
  // A typed figure stays in sight while it counts, also once Monarch's are said to be something else.
  const hasForm =
    outflow > 0 ||
    ["gross", "taxable", "withheld"].some((box) => typedOf(person, year, account.id, box) !== undefined);
  return (
    <TaxCard
      title={account.name}
      badge={<AccountBadge kind={retirementBadges[kind]} isGuess={isGuess} />}
      blurb={account.institution ?? "Entered by hand"}
      end={
        <>
          <FormsButton year={year} />
          <OrvIconButton
            icon={<EditIcon />}
            label={`What ${account.name} is`}
            onTap={() => editAccountKind({ of, person, year })}
          />
        </>
      }
    >
      {isGuess && <GuessRow of={of} person={person} year={year} />}
      {undecided.map((it) => (
        <MovementRow key={it.txn.id} movement={it} year={year} />
      ))}
      {contributed > 0 && (
        <CheckRow mark="done" tag="IN" caption={`Contributed for ${year}`} amount={contributed} />
      )}
      {listed.map((it) => (
        <MovementRow key={it.txn.id} movement={it} year={year} />
      ))}
      {hasForm && (
        <FormRow
          tag="1099-R"
          label="Gross, box 1"
          expected={outflow}
          typed={typedOf(person, year, account.id, "gross")}
          source="Monarch"
          hint="expect"
          onTap={() => askForm(of, person, year)}
        />
      )}
      {of.rmd && <RmdRow of={of} person={person} year={year} />}
    </TaxCard>
  );
}

/** What moved in the year, and what may count for it still. What only moved within the account is of no interest. */
const isListed = ({ txn, flow, answered }: Movement, year: number) =>
  (flow !== "internal" || answered) &&
  (txn.date.startsWith(`${year}-`) ||
    (flow === "contribution" && txn.date.startsWith(`${year + 1}-`) && beforeDeadline(txn)));

const typedOf = (person: TaxPerson, year: number, accountId: string, box: string) =>
  person.taxYears.get(year)?.amount(formKey(accountId, box));

type RowProps = Omit<Props, "undecided">;

function GuessRow({ of, person, year }: RowProps) {
  const { account, kind } = of;
  const save = (it: RetirementKind) => () => {
    const info = new RetirementAccountInfo({ accountId: account.id, kind: it, updatedAt: now() });
    return CorvaneStore.instance.saveRetirementAccount(info, undefined);
  };
  const [exclude] = useAction("Could not save", () => answer(year, "Not yours", save("notMine")));
  const [confirm] = useAction("Could not save", () =>
    kind === "inheritedIra" || kind === "inheritedRoth"
      ? editAccountKind({ of, person, year })
      : answer(year, RetirementKind[kind].label, save(kind)),
  );
  return (
    <div className={rowStyles.row} data-open>
      <OrvRow
        icon={<GuessIcon />}
        title="Suggested"
        detail={RetirementKind[kind].label}
        end={
          <>
            <Button size="small" onClick={exclude}>
              Not mine
            </Button>
            <Button size="small" className={rowStyles.confirm} onClick={confirm}>
              Confirm
            </Button>
          </>
        }
      />
    </div>
  );
}

function RmdRow({ of: { account, rmd, taken }, person, year }: RowProps) {
  const { amount, how } = rmd!;
  const left = amount === undefined || taken >= amount - 1 ? 0 : amount - taken;
  const done = amount === undefined ? how : `Taken: ${wholeDollars(taken)} of ${wholeDollars(amount)}`;
  const typed = typedOf(person, year, account.id, "rmd");
  const ask = () =>
    askNumber({
      title: `${account.name} · this year's RMD`,
      label: "Amount",
      note: "Your custodian's figure, if it differs: it replaces the one worked out here",
      prefix: "$",
      required: true,
      value: typed,
      suggestion:
        amount === undefined || typed !== undefined
          ? undefined
          : { label: `Use Monarch's ${wholeDollars(amount)}`, value: Math.round(amount * 100) / 100 },
      onSave: (value) => saveAmounts(year, { [formKey(account.id, "rmd")]: value }),
    });
  return (
    <CheckRow
      mark={left > 0 ? "open" : "done"}
      tag="RMD"
      caption={left > 0 ? `${wholeDollars(left)} still to take by 31 Dec` : done}
      detail={left > 0 ? how : undefined}
      amount={amount}
      onTap={ask}
    />
  );
}

function askForm({ account, kind, workedTaxable }: AccountYear, person: TaxPerson, year: number) {
  const figure = wholeDollars(workedTaxable);
  const isIra = ["traditionalIra", "sepIra", "simpleIra", "rothIra"].includes(kind);
  const boxes = [
    { key: "gross", label: "Box 1 · Gross distribution" },
    {
      key: "taxable",
      label: "Box 2a · Taxable amount",
      note: isIra
        ? `An IRA's box 2a is often the whole amount, with "not determined" checked; the taxable part is Form 8606's, worked out here at ${figure}, and that is what counts.`
        : `This app works it out at ${figure}; blank uses that.`,
    },
    { key: "withheld", label: "Box 4 · Federal tax withheld" },
  ];
  return askFormBoxes({ title: `${account.name} · 1099-R`, payerId: account.id, boxes, person, year });
}

import { groupBy, sum, sumMoney } from "platform";
import type { MonarchAccount } from "../../../monarch/index.ts";
import { savingsWithoutInterest } from "../../worksheets/savings_without_interest.ts";
import { ofYear } from "../of_year.ts";
import type { TaxPerson } from "../tax_person.ts";
import type { FormPart } from "./form_boxes.ts";
import { institutionId, isMerged } from "./form_senders.ts";
import { type AccountIncome, amountOf, incomeByAccount, isTaxFree } from "./income_by_account.ts";
import { type IncomeForm, incomeForms, isDismissed, salesResultOf } from "./income_forms.ts";
import { brokerageYears } from "./sales_by_account.ts";

/** One sender of 1099s, and which of them to expect. */
export interface SenderCheck {
  readonly kind: "account" | "institution" | "payer";
  readonly name: string;
  /** Those that the forms are about; none of a payer that the bank data doesn't know. */
  readonly accounts: readonly MonarchAccount[];
  readonly form: IncomeForm;
  /** None for income so small that no form comes. */
  readonly expected: readonly ExpectedForm[];
  /** A savings account among them should have paid interest, and the bank saw none. */
  readonly isQuiet: boolean;
  /** Whether the account shows nothing at all, so that it may not be in use. */
  readonly looksUnused: boolean;
}

export interface ExpectedForm {
  readonly part: FormPart;
  /** Whether its figures are known, from the form or from what was paid for all that was sold. */
  readonly isIn: boolean;
}

/** The senders at one bank or broker, each with forms of its own. */
export interface FormGroup {
  readonly institution: string | undefined;
  readonly senders: readonly SenderCheck[];
}

/** Which 1099s to expect for a year, and which are in. */
export interface FormChecklist {
  readonly groups: readonly FormGroup[];
  readonly count: number;
  readonly countIn: number;
  /** Accounts that are no longer asked about. */
  readonly dismissed: readonly MonarchAccount[];
}

const bankData = ["accounts", "allAccounts", "transactions", "categories", "balances", "dismissals"] as const;

const sources = [...bankData, "profile", "taxYears", "saleLots"] as const;
type Sources = Pick<TaxPerson, (typeof sources)[number]>;

export const formChecklist = ofYear(sources, (from, year): FormChecklist => {
  const groups = groupsOf(from, year);
  const counts = groups.flatMap(({ senders }) => senders).map(countOf);
  return {
    groups,
    count: sum(counts, ({ all }) => all),
    countIn: sum(counts, ({ sent }) => sent),
    dismissed: accountsToCheck(from, year).dismissed,
  };
});

function groupsOf(from: Sources, year: number): readonly FormGroup[] {
  const { entries, ...asked } = accountsToCheck(from, year);
  const forms = new Map(incomeForms(from, year).map((form) => [form.id, form]));
  const check = (kind: SenderCheck["kind"], id: string, name: string, accounts: readonly MonarchAccount[]) =>
    senderCheck({ kind, name, accounts, form: forms.get(id) ?? { ...noForm, id } }, asked);
  const checkAccount = ({ id, account }: Entry) =>
    check("account", id, account?.name ?? "Unknown account", account ? [account] : []);
  const merged = (institution: string, accounts: readonly MonarchAccount[]): FormGroup => ({
    institution,
    senders: [check("institution", institutionId(institution), institution, accounts)],
  });

  const byInstitution = groupBy(entries, ({ id, account }) => account?.institution ?? `account ${id}`);
  const seen = [...byInstitution.values()].map((members): FormGroup => {
    const institution = members[0].account?.institution;
    return institution !== undefined && isMerged(from, institution)
      ? merged(
          institution,
          members.flatMap(({ account }) => account ?? []),
        )
      : { institution, senders: members.map(checkAccount) };
  });
  const payers = payersOf(from.taxYears.get(year)?.payers).map(
    ([id, name]): FormGroup => ({ institution: undefined, senders: [check("payer", id, name, [])] }),
  );

  // What was typed counts also where the bank data no longer has anything, and so has to stay in sight.
  const shown = new Set([...seen, ...payers].flatMap(({ senders }) => senders.map(({ form }) => form.id)));
  const typedOnly = [...forms.values()]
    .filter(({ id, typed }) => Object.keys(typed).length > 0 && !shown.has(id) && !isDismissed(from, id))
    .map(({ id }): FormGroup => {
      const institution = from.profile?.mergedInstitutions?.find((name) => institutionId(name) === id);
      if (institution !== undefined) return merged(institution, []);
      const account = from.allAccounts.find((it) => it.id === id);
      return { institution: account?.institution, senders: [checkAccount({ id, account })] };
    });
  return [...seen, ...typedOnly, ...payers];
}

const noForm = { typed: {}, interest: [], dividends: [], sales: [], gains: undefined };

/** Those of retirement payments stand elsewhere. */
const payersOf = (payers: { readonly [id: string]: unknown } = {}) =>
  Object.entries(payers).filter(
    (payer): payer is [string, string] => !payer[0].startsWith("r~") && typeof payer[1] === "string",
  );

type Entry = Pick<AccountIncome, "id" | "account">;

interface AccountsToCheck {
  /** Those with income, then savings without any, then brokerages that had nothing but sales. */
  readonly entries: readonly Entry[];
  readonly quiet: ReadonlySet<string>;
  readonly brokerages: ReadonlySet<string>;
  readonly dismissed: readonly MonarchAccount[];
}

const accountsToCheck = ofYear(bankData, (from, year): AccountsToCheck => {
  const { accounts, balances: history, transactions } = from;
  const incomes = incomeByAccount(from, year);
  const withIncome = new Set(incomes.map(({ id }) => id));
  const savings = savingsWithoutInterest({ accounts, history, transactions, withIncome, year });
  const quiet = savings.filter((account) => !isTaxFree(account));
  const brokerages = brokerageYears(from, year).map(({ account }) => account);
  const isAsked = ({ id }: MonarchAccount) => !isDismissed(from, id);
  const others = [...quiet, ...brokerages].filter(
    (account) => isAsked(account) && !withIncome.has(account.id),
  );
  const idsOf = (list: readonly MonarchAccount[]) => new Set(list.filter(isAsked).map(({ id }) => id));
  return {
    entries: [...incomes, ...others.map((account) => ({ id: account.id, account }))],
    quiet: idsOf(quiet),
    brokerages: idsOf(brokerages),
    dismissed: [...brokerages, ...quiet].filter((account) => !isAsked(account)),
  };
});

/** Banks send no form for less. */
const leastReported = 10;

function senderCheck(
  sender: Pick<SenderCheck, "kind" | "name" | "accounts" | "form">,
  { quiet, brokerages }: Pick<AccountsToCheck, "quiet" | "brokerages">,
): SenderCheck {
  const { kind, form, accounts } = sender;
  const { typed, interest, dividends, sales } = form;
  const isQuiet = accounts.some(({ id }) => quiet.has(id));
  const isReported = (seen: IncomeForm["interest"]) =>
    kind === "payer" || sumMoney(seen, amountOf) >= leastReported;

  const expected: ExpectedForm[] = [];
  if (isQuiet || isReported(interest) || typed.int !== undefined)
    expected.push({ part: "int", isIn: typed.int !== undefined });
  if (isReported(dividends) || (typed.div ?? typed.qdiv ?? typed.cgd) !== undefined)
    expected.push({ part: "div", isIn: typed.div !== undefined });
  if (accounts.some(({ id }) => brokerages.has(id)) || (typed.bst ?? typed.blt) !== undefined)
    expected.push({ part: "b", isIn: isResultKnown(form) });

  const isEmpty = [...interest, ...dividends, ...sales].length === 0 && expected.every(({ isIn }) => !isIn);
  return { ...sender, expected, isQuiet, looksUnused: kind === "account" && isEmpty };
}

/** Some accounts of an institution can be complete while others still lack what was paid. */
function isResultKnown(form: IncomeForm): boolean {
  const result = salesResultOf(form);
  return result !== undefined && (result !== form.gains || form.gains.dated.length === form.sales.length);
}

/** Nobody knows which form a payer sends that the bank data doesn't know, so that either one will do. */
function countOf({ kind, expected }: SenderCheck) {
  const sent = expected.filter(({ isIn }) => isIn).length;
  return kind === "payer" ? { all: 1, sent: Math.min(1, sent) } : { all: expected.length, sent };
}

import { falling, groupBy, sorted } from "platform";
import { daysBefore } from "../days.ts";
import { subscriptions } from "../subscriptions.ts";
import { balancesOf } from "./balances.ts";
import {
  type AccountFacts,
  accountByKey,
  accountFacts,
  accountId,
  businesses,
  openAccounts,
  owners,
} from "./bank_accounts.ts";
import { bankCategories, bankCategoryId } from "./bank_categories.ts";
import type { BankAccount, BankCategory, BankSnapshot, BankStream, BankTxn } from "./bank_rows.ts";
import { cardCharges } from "./card_charges.ts";
import { everydayPayments } from "./everyday.ts";
import { healthPayments } from "./health_payments.ts";
import { monthEnds } from "./month_ends.ts";
import { monthlyPayments } from "./monthly_payments.ts";
import { merchantIdOf, type Payment } from "./payment.ts";
import { rarePayments } from "./rare_payments.ts";
import { retirementPayments } from "./retirement_payments.ts";
import { bankStreams } from "./streams.ts";
import { subscriptionCharges } from "./subscription_charges.ts";

export interface HouseholdBank {
  readonly accounts: readonly BankAccount[];
  readonly categories: readonly BankCategory[];
  /** The newest first. */
  readonly transactions: readonly BankTxn[];
  readonly streams: readonly BankStream[];
  /** By account id, the oldest first. */
  readonly balances: { readonly [accountId: string]: readonly BankSnapshot[] };
}

/**
 * The household's bank data as Monarch has it on a day, the same each time: five years of it, with some 10,000
 * transactions in each. What happened on a day past stays as it is when a new day begins; only what the facts tell by
 * months ago moves on with the calendar.
 */
export function householdBank(today: string): HouseholdBank {
  const days = daysSince(`${Number(today.slice(0, 4)) - 4}-01-01`, today);
  const yesterday = daysBefore(today, 1);
  const isOpen = openAccounts(today);
  const payments = paymentsOn(days, isOpen);
  const byAccount = groupBy(payments, ({ account }) => account);
  const balances = Object.fromEntries(
    accountFacts.map((account) => [
      accountId(account.key),
      balancesOf(account, byAccount.get(account.key) ?? [], days).filter(({ date }) =>
        isOpen(account.key, date),
      ),
    ]),
  );
  return {
    accounts: accountFacts.map((account) => accountRow(account, balances[accountId(account.key)]!)),
    categories: bankCategories,
    transactions: payments.map((payment) => txnRow(payment, yesterday)),
    streams: bankStreams(payments, today),
    balances,
  };
}

function daysSince(first: string, today: string): string[] {
  const days: string[] = [];
  for (let date = first; date <= today; date = daysBefore(date, -1)) days.push(date);
  return days;
}

function paymentsOn(days: readonly string[], isOpen: ReturnType<typeof openAccounts>): Payment[] {
  const [since, today] = [days[0]!, days.at(-1)!];
  const payments = [
    ...subscriptions.flatMap((subscription) => subscriptionCharges(subscription, since, today)),
    ...cardCharges(today),
    ...healthPayments(today),
    ...monthlyPayments(since, today),
    ...rarePayments(today),
    ...retirementPayments(since, today),
    ...days.flatMap((date) => everydayPayments(date, isOpen)),
  ].filter(({ date }) => date >= since && date <= today);
  return sorted(
    [...payments, ...monthEnds(payments, today)],
    falling(({ date }) => date),
  );
}

function accountRow(account: AccountFacts, balances: readonly BankSnapshot[]): BankAccount {
  const { key, name, bank, isDebt = false, last4, creditLimit, interestRate, closedMonthsAgo } = account;
  const { date, signedBalance } = balances.at(-1)!;
  return {
    id: accountId(key),
    displayName: name,
    isAsset: !isDebt,
    currentBalance: signedBalance,
    displayBalance: isDebt ? -signedBalance : signedBalance,
    includeInNetWorth: true,
    hideTransactionsFromReports: false,
    deactivatedAt: closedMonthsAgo === undefined ? null : `${date}T12:00:00Z`,
    type: { name: account.type, display: wordsOf(account.type) },
    subtype: { name: account.subtype, display: wordsOf(account.subtype) },
    institution: { id: `i-${merchantIdOf(bank)}`, name: bank },
    businessEntity: businessRow(account),
    ownedByUser: ownerRow(account),
    mask: last4 ?? null,
    limit: creditLimit ?? null,
    dataProviderCreditLimit: null,
    interestRate: interestRate ?? null,
  };
}

function txnRow(payment: Payment, yesterday: string): BankTxn {
  const { id, amount, date, merchant, merchantId = merchantIdOf(merchant), text, tag } = payment;
  const account = accountByKey(payment.account);
  return {
    id,
    amount,
    pending: account.type === "credit" && date >= yesterday,
    date,
    hideFromReports: tag === "Reimbursed",
    category: { id: bankCategoryId(payment.category) },
    merchant: merchant === "" ? null : { id: merchantId, name: merchant },
    plaidName: text ?? (merchant === "" ? "ATM WITHDRAWAL" : merchant.toUpperCase()),
    account: { id: accountId(payment.account) },
    businessEntity: businessRow(account),
    ownedByUser: ownerRow(account),
    tags: tag ? [{ id: `tag-${tag}`, name: tag, color: tag === "Vacation" ? "#4f9da6" : "#b08968" }] : [],
  };
}

const businessRow = ({ business }: AccountFacts) =>
  business ? { id: `b-${business}`, name: businesses[business] } : null;

const ownerRow = ({ owner }: AccountFacts) =>
  owner ? { id: `u-${owner}`, displayName: owners[owner].name } : null;

const wordsOf = (name: string) => name.replace(/^st_/, "").replaceAll("_", " ");

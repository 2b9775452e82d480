import { expect, test } from "vitest";
import { CardCatalog } from "../../app/src/catalog/index.ts";
import { fillCatalog } from "../../app/src/catalog/testing/fill_catalog.ts";
import { HomeFeed, MonarchRewards, MonarchWallet } from "../../app/src/insights/index.ts";
import { MonarchAccount, MonarchService, MonarchTxn } from "../../app/src/monarch/index.ts";
import { fillMonarch } from "../../app/src/monarch/testing/fill_monarch.ts";
import { readBank } from "../../app/src/monarch/testing/read_bank.ts";
import { moneyFlowOf } from "../../app/src/screens/finances/reports/money_flow.ts";
import { netWorthOf } from "../../app/src/screens/finances/reports/net_worth.ts";
import { openStore } from "../../app/src/services/testing/open_store.ts";
import { householdBank } from "./bank/household_bank.ts";
import { publishedCatalog } from "./published_catalog.ts";
import { fillEngine } from "./records/fill_engine.ts";
import { householdRecords } from "./records/household_records.ts";

const day = "2026-08-13";
const today = Temporal.PlainDate.from(day);
const year = { start: "2025-08-14", end: "2026-08-14" };
const catalog = fillCatalog(publishedCatalog(day), new CardCatalog());

const bank = readBank(householdBank(day));
type Bank = typeof bank;

const { store, engine } = await openStore();
await fillEngine(engine, householdRecords(day));

/** What the tabs show of this bank data. */
function shown(data: Bank) {
  const monarch = fillMonarch(data, new MonarchService({ records: store }));
  const { cards } = store;
  const wallet = MonarchWallet.of(monarch)!;
  const feed = HomeFeed.build({ records: store, monarch, marks: new Set(), taxQuestions: [], today });
  const rewards = MonarchRewards.of(wallet, cards, today, catalog).report(year.start, day);
  const [flow, worth] = [moneyFlowOf(monarch, year), netWorthOf(monarch, { cards })];
  return {
    accounts: feed.accounts.map(({ account }) => account.name),
    charges: feed.hsa.map(({ charge }) => [charge.txn.date, charge.payment?.id, charge.bills.length]),
    refunds: feed.refunds.map(({ refund }) => [refund.txn.date, refund.reimbursement?.id]),
    issues: feed.issues.map(({ key }) => key),
    recurring: feed.recurring.map(({ suggestion }) => [suggestion.stream.name, suggestion.lastCharge.date]),
    credits: feed.credits.map(({ key, remaining, pendingAmount }) => [key, remaining, pendingAmount]),
    bonuses: feed.bonuses.map(({ progress }) => progress?.spent),
    fees: cards.map((card) => wallet.forCard(card, cards)?.lastAnnualFee(today)?.date),
    earned: rewards.cards.map(({ card, spend, earned }) => [card.name, spend, Math.round(earned)]),
    flow: [flow.totals, flow.left.nodes.length, flow.right.nodes.length],
    worth: worth.totals,
  };
}
const expected = shown(bank);

const accountOf = (name: string) => bank.accounts.find((account) => account.name === name)!;
const cards = ["Anchor Travel", "Compass Dining", "Ridge Market", "Tide Travel", "Beacon Cash"];
const others = ["Joint Checking", "Rainy Day Savings", "Health Savings Account"];

test.each([...cards, ...others])("nothing changes if %s was connected a second time in May", (name) => {
  const account = accountOf(name);
  const twin = new MonarchAccount({ ...account, id: `${account.id}2` });
  const since = bank.transactions.filter((txn) => txn.accountId === account.id && txn.date >= "2026-05-01");
  const again = since.map((txn) => new MonarchTxn({ ...txn, id: `${txn.id}2`, accountId: twin.id }));
  const transactions = [...bank.transactions, ...again];
  expect(shown({ ...bank, accounts: [...bank.accounts, twin], transactions })).toEqual(expected);
});

test.each(cards)("nothing changes if the bank has replaced the card %s three times", (name) => {
  const account = accountOf(name);
  const replacedOn = ["2025-10-01", "2026-02-01", "2026-06-01"];
  const former = replacedOn.map(
    (id, i) => new MonarchAccount({ ...account, id, mask: `999${i}`, closed: true, balance: 0 }),
  );
  const transactions = bank.transactions.map((txn) => {
    const formerId = txn.accountId === account.id && replacedOn.find((day) => txn.date < day);
    return formerId ? txn.inAccount(formerId) : txn;
  });
  expect(shown({ ...bank, accounts: [...former, ...bank.accounts], transactions })).toEqual(expected);
});

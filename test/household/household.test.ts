import { expect, test } from "vitest";
import { bonusItems, MonarchWallet } from "../../app/src/insights/index.ts";
import {
  MonarchAccount,
  MonarchCategory,
  MonarchService,
  MonarchStream,
  MonarchTxn,
} from "../../app/src/monarch/index.ts";
import { fillMonarch } from "../../app/src/monarch/testing/fill_monarch.ts";
import { householdBank } from "./bank/household_bank.ts";
import { cardRecords } from "./records/card_records.ts";

/** The days differ in what lies just behind them: a new year, a short month, a leap day. */
test.each(["2027-01-01", "2026-03-31", "2028-02-29", "2026-08-13"])(
  "on %s the household's cards meet their bank data",
  (today) => {
    const bank = householdBank(today);
    const service = fillMonarch({
      accounts: bank.accounts.map(MonarchAccount.fromMonarch),
      categories: bank.categories.map(MonarchCategory.fromMonarch),
      transactions: bank.transactions.map(MonarchTxn.fromMonarch),
      streams: bank.streams.map(MonarchStream.fromMonarch),
    });
    expect(service).toBe(MonarchService.instance);
    const wallet = MonarchWallet.of(service)!;
    const day = Temporal.PlainDate.from(today);
    const cards = new Map(cardRecords(today).map((card) => [card.id, card]));
    const seen = (id: string) => wallet.forCard(cards.get(id)!)!;

    const unlinked = wallet.creditAccounts.filter((account) => !wallet.cardFor(account, [...cards.values()]));
    expect(unlinked.map(({ name }) => name)).toEqual(["Meadow Cash"]);

    const dining = cards.get("dining")!;
    const credits = seen("dining").creditsUsed(dining.benefits, day);
    expect(credits.unmatched).toEqual([]);
    expect([...credits.byBenefit.keys()]).toHaveLength(2);
    expect(credits.total).toBeGreaterThanOrEqual(100);

    expect(seen("travel").lastAnnualFee(day)?.matches(cards.get("travel")!.annualFee)).toBe(true);
    expect(seen("market").lastAnnualFee(day)?.refunded).toBe(95);

    const [bonus] = bonusItems([...cards.values()], wallet, day);
    expect(bonus).toMatchObject({ card: cards.get("new") });
    const progress = seen("new").bonusProgress(
      cards.get("new")!.signupBonuses[0]!,
      day,
      cards.get("new")!.openedAt,
    );
    expect(progress?.spent).toBeGreaterThan(1200);
    expect(progress?.toGo).toBeGreaterThan(0);
  },
);

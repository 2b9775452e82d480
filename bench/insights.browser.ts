import { benefitItems, bonusItems, MonarchRewards, MonarchWallet } from "../app/src/insights/index.ts";
import { measure, medianOf, timeOf } from "./measure.ts";
import { cards, catalog, syncedMonarch, today, uses } from "./wallet.ts";

measure("The rewards of a year, with 30,000 transactions and 40 cards", "ms", 50, () =>
  medianOf(15, async () => {
    const monarch = syncedMonarch();
    monarch.transactions;
    return timeOf(() => {
      const rewards = MonarchRewards.of(MonarchWallet.of(monarch)!, cards, today, catalog);
      const report = rewards.report("2026-01-01", "2026-12-31");
      if (!(report.spend > 0) || !(report.missed > 0)) throw new Error("No rewards");
    });
  }),
);

measure("The credits and bonuses of 40 cards after a sync of 30,000 transactions", "ms", 10, () =>
  medianOf(15, async () => {
    const monarch = syncedMonarch();
    monarch.transactions;
    return timeOf(() => {
      const wallet = MonarchWallet.of(monarch);
      const items = [...benefitItems(cards, wallet, uses, today), ...bonusItems(cards, wallet, today)];
      if (items.length < 30) throw new Error("Too few items");
    });
  }),
);

import { sumMoney } from "platform";
import { expect, test } from "vitest";
import { MonarchService } from "../../../app/src/monarch/index.ts";
import { CorvaneStore } from "../../../app/src/services/corvane_store.ts";
import { openStore } from "../../../app/src/services/testing/open_store.ts";
import { daysBefore } from "../days.ts";
import { truthOf } from "./messy_bank.ts";
import { MessyLife } from "./messy_life.ts";
import { messyYear } from "./messy_year.ts";

const until = "2026-12-31";
const count = 8 * Number(import.meta.env.VITE_LONGER ?? 1);
const seeds = Array.from({ length: count }, (_, index) => `year ${index}`);

test.each(seeds)(
  "in messy %s all is there once, asked about at once and never again, and written down as it was",
  async (seed) => {
    const year = messyYear(seed, until);
    const { store, engine } = await openStore();
    const monarch = new MonarchService({ records: store });
    const life = new MessyLife(year, store, monarch);
    await life.begin();
    const postedOn = new Map(
      year.payments.map(({ id, date, postsAfterDays = 0 }) => [id, daysBefore(date, -postsAfterDays)]),
    );
    const asked: string[] = [];
    const first = daysBefore(until, 364);
    for (let today = first; today <= until; today = daysBefore(today, -7)) {
      life.look(today);
      const about = (await life.answer(today)).map(truthOf);
      const late = about.filter((id) => today > first && postedOn.get(id)! <= daysBefore(today, 7));
      expect(late).toEqual([]);
      asked.push(...about);
    }
    expect(asked.sort()).toEqual([...new Set(asked)]);
    const there = monarch.allTransactions.map(({ id }) => truthOf(id));
    expect(there.sort()).toEqual(year.payments.map(({ id }) => id).sort());

    const posted = year.payments.filter(({ id }) => postedOn.get(id)! <= until);
    const dollars = (kind: RegExp) =>
      sumMoney(
        posted.filter(({ id }) => kind.test(id)),
        ({ amount }) => Math.abs(amount),
      );
    const total = (records: readonly { readonly amount?: number }[]) =>
      sumMoney(records, ({ amount = 0 }) => amount);
    expect(total(store.payments)).toBe(dollars(/^bill/));
    expect(total(store.reimbursements)).toBe(dollars(/^back\d+$/));
    expect(total(store.benefitUses)).toBe(10 * asked.filter((id) => id.startsWith("credit")).length);

    // A device that hasn't synced for weeks, and knows some by other ids, has nothing to ask either.
    const others = new CorvaneStore();
    others.attach(engine);
    const other = new MessyLife(year, others, new MonarchService({ records: others }));
    other.look(daysBefore(until, 30));
    expect(await other.answer(daysBefore(until, 30))).toEqual([]);
    others.dispose();
  },
);

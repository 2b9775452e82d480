import { sumMoney } from "platform";
import { expect, test } from "vitest";
import { MonarchService } from "../../../app/src/monarch/index.ts";
import { openStore } from "../../../app/src/services/testing/open_store.ts";
import { daysBefore } from "../days.ts";
import { truthOf } from "./messy_bank.ts";
import { MessyLife } from "./messy_life.ts";
import { messyYear } from "./messy_year.ts";

const until = "2026-12-31";
const count = 8 * Number(import.meta.env.VITE_LONGER ?? 1);
const seeds = Array.from({ length: count }, (_, index) => `year ${index}`);

test.each(seeds)(
  "in the messy %s each payment is asked about once, and written down as it was",
  async (seed) => {
    const year = messyYear(seed, until);
    const { store } = await openStore();
    const life = new MessyLife(year, store, new MonarchService({ records: store }));
    await life.begin();
    const asked: string[] = [];
    for (let today = daysBefore(until, 364); today <= until; today = daysBefore(today, -7)) {
      life.look(today);
      asked.push(...(await life.answer(today)).map(({ id }) => truthOf(id)));
    }

    const posted = year.payments.filter(
      ({ date, postsAfterDays = 0 }) => daysBefore(date, -postsAfterDays) <= until,
    );
    const dollars = (kind: RegExp) =>
      sumMoney(
        posted.filter(({ id }) => kind.test(id)),
        ({ amount }) => Math.abs(amount),
      );
    const total = (records: readonly { readonly amount?: number }[]) =>
      sumMoney(records, ({ amount = 0 }) => amount);
    expect(asked.sort()).toEqual([...new Set(asked)]);
    expect(total(store.payments)).toBe(dollars(/^bill/));
    expect(total(store.reimbursements)).toBe(dollars(/^back\d+$/));
    expect(total(store.benefitUses)).toBe(10 * asked.filter((id) => id.startsWith("credit")).length);
  },
);

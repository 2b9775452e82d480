import { benefitItems, creditUse, HomeFeed, MonarchWallet } from "../../../app/src/insights/index.ts";
import { Subscription } from "../../../app/src/models/index.ts";
import {
  MonarchAccount,
  MonarchCategory,
  type MonarchService,
  MonarchStream,
  MonarchTxn,
} from "../../../app/src/monarch/index.ts";
import { fillMonarch } from "../../../app/src/monarch/testing/fill_monarch.ts";
import {
  recordExpenseOf,
  recordReimbursementOf,
} from "../../../app/src/screens/home/expenses/record_expense.ts";
import type { CorvaneStore } from "../../../app/src/services/corvane_store.ts";
import { productOf } from "../../stand_ins/catalog_products.ts";
import { merchantIdOf } from "../bank/payment.ts";
import { daysBefore } from "../days.ts";
import { cardOf } from "../records/card_records.ts";
import { day, evening } from "../records/record_days.ts";
import { messyBank } from "./messy_bank.ts";
import { appStore, type MessyYear, streaming } from "./messy_year.ts";

/** Somebody who keeps their records through a messy year, and says to each tile of Home what is true. */
export class MessyLife {
  readonly #year: MessyYear;
  readonly #store: CorvaneStore;
  readonly #monarch: MonarchService;

  constructor(year: MessyYear, store: CorvaneStore, monarch: MonarchService) {
    this.#year = year;
    this.#store = store;
    this.#monarch = monarch;
  }

  /** What is written down before there is any bank data. */
  async begin(): Promise<void> {
    const openedAt = day(daysBefore(this.#year.from, 200));
    const addedAt = evening(openedAt);
    const card = cardOf("dining", productOf("northwind-dining"), { openedAt, addedAt, last4: "3055" });
    await this.#store.saveCard(card, undefined);
    const subscriptions = [
      { ...streaming, merchant: streaming.name },
      ...appStore.subscriptions.map((it) => ({ ...it, merchant: appStore.merchant })),
    ];
    for (const [index, { name, price, merchant }] of subscriptions.entries()) {
      const subscription = new Subscription({
        id: `s${index}`,
        kind: "software",
        name,
        cost: price,
        term: "monthly",
        // Each merchant's first one is linked.
        ...(index < 2 && { monarchMerchantId: merchantIdOf(merchant) }),
        addedAt,
      });
      await this.#store.saveSubscription(subscription, undefined);
    }
  }

  /** Opens Home on a day, after a sync. */
  look(today: string): HomeFeed {
    const bank = messyBank(this.#year, today);
    fillMonarch(
      {
        accounts: bank.accounts.map(MonarchAccount.fromMonarch),
        categories: bank.categories.map(MonarchCategory.fromMonarch),
        transactions: bank.transactions.map(MonarchTxn.fromMonarch),
        streams: bank.streams.map(MonarchStream.fromMonarch),
        notes: { lastSync: day(today).toPlainDateTime({ hour: 9 }), syncedFrom: this.#year.from },
      },
      this.#monarch,
    );
    return this.#feed(today);
  }

  /** Answers what is asked about money, tile by tile, and gives what was asked. */
  async answer(today: string): Promise<readonly MonarchTxn[]> {
    const asked: MonarchTxn[] = [];
    const { cards } = this.#store;
    // Each answer makes Home anew, as it does in the app.
    for (let answers = 0; answers < 200; answers++) {
      const { accounts, hsa, refunds } = this.#feed(today);
      const wallet = MonarchWallet.of(this.#monarch)!;
      const [account] = accounts.filter(({ account }) => !account.closed);
      const [credit] = benefitItems(cards, wallet, this.#store.benefitUses, day(today)).flatMap((item) =>
        item.pending.map((txn) => ({ item, txn })),
      );
      if (account) await this.#store.linkMonarchAccount(wallet.linkFor(account.account), cards[0]);
      else if (hsa[0]) await recordExpenseOf(hsa[0].charge, cards[0], this.#store);
      else if (refunds[0]) await recordReimbursementOf(refunds[0].refund, this.#store);
      else if (credit) await this.#store.saveBenefitUse(creditUse(credit.item, credit.txn, true), undefined);
      else return asked;
      const txn = hsa[0]?.charge.txn ?? refunds[0]?.refund.txn ?? credit?.txn;
      if (txn && !account) asked.push(txn);
    }
    throw new Error(`On ${today} Home asks again and again.`);
  }

  #feed(today: string): HomeFeed {
    return HomeFeed.build({
      records: this.#store,
      monarch: this.#monarch,
      marks: new Set(),
      taxQuestions: [],
      today: day(today),
    });
  }
}

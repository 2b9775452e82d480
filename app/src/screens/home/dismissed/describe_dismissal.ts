import { MonarchRecurring } from "../../../insights/index.ts";
import { type CreditCard, Formats, RewardKind, type TaxDismissal } from "../../../models/index.ts";
import {
  type MonarchAccount,
  type MonarchService,
  type MonarchTxn,
  TxnIndex,
} from "../../../monarch/index.ts";
import type { CorvaneStore } from "../../../services/corvane_store.ts";
import { monarchDay } from "../../../widgets/monarch/subscriptions/monarch_day.ts";
import { type Dismissed, dismissedQuestion } from "../taxes/dismissed_question.ts";

interface Sources {
  readonly store: Pick<CorvaneStore, "card" | "subscription" | "homes" | "rentals">;
  readonly monarch: MonarchService;
}

/** What was dismissed, read from its key: the item itself may be gone by now. */
export function describeDismissal(key: string, { store, monarch }: Sources): Dismissed {
  const question = dismissedQuestion(key, monarch);
  if (question) return question;
  const [kind, first = "", second = ""] = key.split(":");
  const rest = key.slice(key.indexOf(":") + 1);
  switch (kind) {
    case "connect":
      return { title: "Connect Monarch", kind: "Suggestion" };
    case "account":
      return { title: nameOf(monarch.accounts, first) ?? "A Monarch account", kind: "Monarch card to link" };
    case "hsa":
      return ofTxn(TxnIndex.of(monarch.transactions).byId(first), "A Monarch charge", "HSA charge");
    case "refund":
      return ofTxn(monarch.transactionById(first), "HSA money back", "HSA money back");
    case "subscription":
      return { title: store.subscription(first)?.name ?? "A subscription", kind: "Subscription to check" };
    case "recurring": {
      const title = MonarchRecurring.of(monarch)?.forKey(rest).stream?.name ?? "A recurring charge";
      return { title, kind: "Recurring charge to add" };
    }
    case "tax":
      return Object.hasOwn(taxPages, first)
        ? taxPages[first as TaxDismissal](second, { store, monarch })
        : { title: key, kind: "" };
    case "benefit": {
      const card = store.card(first);
      const benefit = card?.benefits.find(({ id }) => id === second);
      return { title: benefit?.name ?? "A credit", kind: `Credit · ${nameOfCard(card)}` };
    }
    case "bonus": {
      const card = store.card(first);
      const bonus = card?.signupBonuses.find(({ id }) => id === second);
      const title = bonus ? `${RewardKind[bonus.kind].amount(bonus.amount)} bonus` : "A signup bonus";
      return { title, kind: `Signup bonus · ${nameOfCard(card)}` };
    }
    default:
      return { title: key, kind: "" };
  }
}

const taxPages: { readonly [what in TaxDismissal]: (id: string, sources: Sources) => Dismissed } = {
  account: (id, { monarch }) => ({
    title: nameOf(monarch.allAccounts, id) ?? "A Monarch account",
    kind: "Account dismissed from the 1099 checklist",
  }),
  property: (id, { monarch }) => ({
    title: nameOf(monarch.allAccounts, id) ?? "A Monarch property",
    kind: "Property dismissed on the Taxes tab",
  }),
  rest: (id, { store }) => ({
    title: [...store.homes, ...store.rentals].find((house) => house.id === id)?.name ?? "A house",
    kind: "The rest of it is somebody else’s",
  }),
};

function ofTxn(txn: MonarchTxn | undefined, unknown: string, kind: string): Dismissed {
  if (!txn) return { title: unknown, kind };
  const facts = [kind, Formats.money(Math.abs(txn.amount)), monarchDay(txn.date)];
  return { title: txn.merchant ?? txn.plaidName ?? unknown, kind: facts.join(" · "), txn };
}

const nameOf = (accounts: readonly MonarchAccount[], id: string) =>
  accounts.find((account) => account.id === id)?.name;

const nameOfCard = (card: CreditCard | undefined) => card?.name ?? "card removed";

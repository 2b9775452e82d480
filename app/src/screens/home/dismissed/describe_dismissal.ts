import { MonarchRecurring } from "../../../insights/index.ts";
import { type CreditCard, Formats, RewardKind } from "../../../models/index.ts";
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
  readonly store: Pick<CorvaneStore, "card" | "subscription">;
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
      return ofTaxPage(first, nameOf(monarch.allAccounts, second)) ?? { title: key, kind: "" };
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

/** What the pages of the Taxes tab let one dismiss. */
function ofTaxPage(list: string, account: string | undefined): Dismissed | undefined {
  if (list === "account")
    return { title: account ?? "A Monarch account", kind: "Account dismissed from the 1099 checklist" };
  if (list === "property")
    return { title: account ?? "A Monarch property", kind: "Property dismissed on the Taxes tab" };
  return undefined;
}

function ofTxn(txn: MonarchTxn | undefined, unknown: string, kind: string): Dismissed {
  if (!txn) return { title: unknown, kind };
  const facts = [kind, Formats.money(Math.abs(txn.amount)), monarchDay(txn.date)];
  return { title: txn.merchant ?? txn.plaidName ?? unknown, kind: facts.join(" · "), txn };
}

const nameOf = (accounts: readonly MonarchAccount[], id: string) =>
  accounts.find((account) => account.id === id)?.name;

const nameOfCard = (card: CreditCard | undefined) => card?.name ?? "card removed";

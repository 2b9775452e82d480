import { MonarchRecurring } from "../../../insights/index.ts";
import { asDay, type CreditCard, Formats, RewardKind } from "../../../models/index.ts";
import {
  type MonarchAccount,
  type MonarchService,
  type MonarchTxn,
  TxnIndex,
} from "../../../monarch/index.ts";
import type { CorvaneStore } from "../../../services/corvane_store.ts";
import { monarchDay } from "../../../widgets/monarch/subscriptions/monarch_day.ts";

interface Description {
  readonly title: string;
  /** What kind of item it was, with its facts. */
  readonly kind: string;
}

interface Sources {
  readonly store: Pick<CorvaneStore, "card" | "subscription">;
  readonly monarch: MonarchService;
}

/** What was dismissed, read from its key: the item itself may be gone by now. */
export function describeDismissal(key: string, { store, monarch }: Sources): Description {
  const [kind, first = "", second = "", ...more] = key.split(":");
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
      const streams = MonarchRecurring.of(monarch)?.expenseStreams ?? [];
      const title = streams.find((stream) => stream.key === rest)?.name ?? "A recurring charge";
      return { title, kind: "Recurring charge to add" };
    }
    case "tax":
      return ofTaxes(first, [second, ...more], monarch) ?? { title: key, kind: "" };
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

/** The Monarch transaction that a dismissed item was about. */
export function dismissedTxn(key: string, monarch: MonarchService): MonarchTxn | undefined {
  const id = /^(?:hsa|refund|tax:improve|tax:rental):([^:]+)$/.exec(key)?.[1];
  return id === undefined ? undefined : monarch.transactionById(id);
}

function ofTaxes(
  question: string,
  parts: readonly string[],
  monarch: MonarchService,
): Description | undefined {
  const [first = "", second = "", third = ""] = parts;
  switch (question) {
    case "profile":
      return { title: "Where have you lived?", kind: "Tax question" };
    case "move":
      return { title: `Did you move around ${first}?`, kind: "Tax question" };
    case "withholding":
      return { title: `Withholding: live in ${first}, work in ${second}`, kind: `Tax question · ${third}` };
    case "paystub": {
      const employer = parts.slice(0, -1).join(":"); // a name may hold a colon, a day doesn't
      return { title: `Last paystub before the move on ${parts.at(-1)}`, kind: `Tax question · ${employer}` };
    }
    case "account":
      return {
        title: nameOf(monarch.allAccounts, first) ?? "A Monarch account",
        kind: "Account dismissed from the 1099 checklist",
      };
    case "property":
      return {
        title: nameOf(monarch.allAccounts, first) ?? "A Monarch property",
        kind: "Property dismissed on the Taxes tab",
      };
    case "business":
      return {
        title: monarch.businesses.get(`biz:${first}`) ?? "A Monarch business",
        kind: "Monarch business to link to a rental",
      };
    case "improve":
      return ofTaxTxn(monarch.transactionById(first), "Repair or improvement?");
    case "rental":
      return ofTaxTxn(monarch.transactionById(first), "Rental expense?");
    default:
      return undefined;
  }
}

function ofTxn(txn: MonarchTxn | undefined, unknown: string, kind: string): Description {
  if (!txn) return { title: unknown, kind };
  const facts = [kind, Formats.money(Math.abs(txn.amount)), monarchDay(txn.date)];
  return { title: txn.merchant ?? txn.plaidName ?? unknown, kind: facts.join(" · ") };
}

function ofTaxTxn(txn: MonarchTxn | undefined, question: string): Description {
  const day = asDay(txn?.date);
  return {
    title: txn?.merchant ?? txn?.plaidName ?? "A charge",
    kind: day ? `${question} · ${Formats.day(day)}` : question,
  };
}

const nameOf = (accounts: readonly MonarchAccount[], id: string) =>
  accounts.find((account) => account.id === id)?.name;

const nameOfCard = (card: CreditCard | undefined) => card?.name ?? "card removed";

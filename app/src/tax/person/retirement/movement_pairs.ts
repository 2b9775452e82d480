import type { RetirementFlow } from "../../../models/index.ts";
import type { MonarchCategory, MonarchTxn } from "../../../monarch/index.ts";
import { splitInto } from "../../retirement/split_into.ts";
import { isOwnIra, isRoth, type RetirementAccount } from "./retirement_accounts.ts";

/** A transaction of a retirement account, with what it seems to be. */
export interface GuessedMovement {
  readonly of: RetirementAccount;
  readonly txn: MonarchTxn;
  readonly guess: RetirementFlow;
}

interface Candidate {
  readonly of: RetirementAccount;
  readonly txn: MonarchTxn;
  readonly amount: number;
  /** Counted from 1970. */
  readonly day: number;
}

/** What only turns money into shares, or shares into money, or is earned within an account. */
const within =
  /purchase|reinvest|\bbought\b|\bbuy\b|\bsold\b|\bsell\b|sale of|dividend|interest|\bfee\b|exchange|sweep|core position/i;

/**
 * Tells what moved money into or out of retirement accounts by its counterpart: what leaves one account and arrives
 * in another within sixty days was no withdrawal.
 */
export function guessMovements(
  accounts: readonly RetirementAccount[],
  transactions: readonly MonarchTxn[],
  categories: ReadonlyMap<string, MonarchCategory>,
): readonly GuessedMovement[] {
  const byId = new Map(accounts.map((it) => [it.account.id, it]));
  const candidates = transactions.flatMap((txn): readonly Candidate[] => {
    const of = byId.get(txn.accountId ?? "");
    const moves =
      of &&
      !txn.hidden &&
      Math.abs(txn.amount) >= 0.5 &&
      categories.get(txn.categoryId ?? "")?.groupType !== "income" &&
      !within.test(txn.text);
    return moves ? [{ of, txn, amount: txn.amount, day: Date.parse(txn.date) / dayInMs }] : [];
  });
  const partners = new Map(candidates.map((it) => [it, partnerOf(it, candidates)]));
  const inParts = movedInParts(candidates, partners);
  return candidates.map((it) => ({
    of: it.of,
    txn: it.txn,
    guess: it.amount < 0 ? guessOut(it, partners.get(it), inParts) : guessIn(it, partners.get(it), inParts),
  }));
}

const dayInMs = 86_400_000;

/** Statements round: a dollar, and what floating point makes of it. */
const tolerance = 1.001;

/** Amounts are compared first: they tell nearly all apart. */
const partnerOf = (one: Candidate, candidates: readonly Candidate[]) =>
  candidates.find(
    (other) =>
      Math.abs(one.amount + other.amount) < tolerance &&
      Math.abs(one.day - other.day) <= 60 &&
      one.of !== other.of &&
      one.amount < 0 !== other.amount < 0,
  );

/** Withdrawals that arrived elsewhere in two or three parts, and these parts. */
function movedInParts(
  candidates: readonly Candidate[],
  partners: ReadonlyMap<Candidate, Candidate | undefined>,
): ReadonlySet<Candidate> {
  const found = new Set<Candidate>();
  for (const out of candidates) {
    if (out.amount > 0 || partners.get(out)) continue;
    const parts = candidates.filter(
      (it) =>
        it.amount > 0 &&
        it.amount < -out.amount &&
        Math.abs(it.day - out.day) <= 60 &&
        it.of !== out.of &&
        !found.has(it),
    );
    const group = splitInto(-out.amount, parts, ({ amount }) => amount);
    if (group) for (const it of [out, ...group]) found.add(it);
  }
  return found;
}

function guessOut(
  it: Candidate,
  partner: Candidate | undefined,
  inParts: ReadonlySet<Candidate>,
): RetirementFlow {
  if (!partner) return inParts.has(it) ? "rollover" : "distribution";
  return isRoth(partner.of.kind) && !isRoth(it.of.kind) ? "conversion" : "rollover";
}

/** What goes into a plan at work is told by the W-2, not by its deposits. */
const guessIn = (
  it: Candidate,
  partner: Candidate | undefined,
  inParts: ReadonlySet<Candidate>,
): RetirementFlow => (partner || inParts.has(it) || !isOwnIra(it.of.kind) ? "internal" : "contribution");

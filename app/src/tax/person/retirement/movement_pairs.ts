import { falling, rising, sorted } from "platform";
import type { RetirementFlow, RetirementKind, RetirementMark } from "../../../models/index.ts";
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

interface Moved {
  readonly accounts: readonly RetirementAccount[];
  readonly transactions: readonly MonarchTxn[];
  readonly categories: ReadonlyMap<string, MonarchCategory>;
  readonly marks: ReadonlyMap<string, RetirementMark>;
  /** The years in which an employer may have put money into a SIMPLE IRA: "2024,2025". */
  readonly simpleYears: string;
  /** The same for a SEP IRA. */
  readonly sepYears: string;
}

/**
 * Tells what moved money into or out of retirement accounts by its counterpart: what leaves one account and arrives
 * in another within sixty days was no withdrawal.
 */
export function guessMovements({
  accounts,
  transactions,
  categories,
  marks,
  simpleYears,
  sepYears,
}: Moved): readonly GuessedMovement[] {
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
  // What the user calls a contribution or a withdrawal moved between no accounts, nor did its counterpart.
  const moving = candidates.filter(({ txn }) => !outward.has(marks.get(txn.id)?.flow));
  const arrivals = arrivalsOf(moving);
  const inParts = movedInParts(moving, arrivals);
  const employers = { simpleIra: simpleYears, sepIra: sepYears };
  const arrived = new Set([...arrivals.values(), ...inParts]);
  return candidates.map((it) => ({
    of: it.of,
    txn: it.txn,
    guess: it.amount < 0 ? guessOut(it, arrivals.get(it), inParts) : guessIn(it, arrived, employers),
  }));
}

const outward: ReadonlySet<RetirementFlow | undefined> = new Set(["contribution", "distribution"]);

const dayInMs = 86_400_000;
/** How long money may be on its way from one account to another without being taxed. */
const mostDays = 60;

/** Statements round: a dollar, and what floating point makes of it. */
const tolerance = 1.001;

/**
 * The deposit in which each withdrawal arrived, if any. A couple often does the same on the same days. So each
 * withdrawal has one of its own as long as there are enough, and first those choose that have the least choice.
 */
function arrivalsOf(candidates: readonly Candidate[]): ReadonlyMap<Candidate, Candidate> {
  const deposits = candidates.filter(({ amount }) => amount > 0);
  const withdrawals = candidates
    .filter(({ amount }) => amount < 0)
    .map((out) => ({ out, near: deposits.filter((it) => isNear(out, it)) }));
  const arrivals = new Map<Candidate, Candidate>();
  const taken = new Set<Candidate>();
  for (const { out, near } of sorted(
    withdrawals,
    rising((it) => it.near.length),
  )) {
    const [likeliest] = sorted(
      near,
      rising((it) => taken.has(it)),
      falling((it) => it.of.account.ownerId === out.of.account.ownerId), // one of them may have none
      rising((it) => delayOf(out, it)),
      falling((it) => isRoth(it.of.kind)),
    );
    if (!likeliest) continue;
    arrivals.set(out, likeliest);
    taken.add(likeliest);
  }
  return arrivals;
}

/** Amounts are compared first: they tell nearly all apart. */
const isNear = (out: Candidate, deposit: Candidate) =>
  Math.abs(out.amount + deposit.amount) < tolerance &&
  Math.abs(deposit.day - out.day) <= mostDays &&
  canMoveTo(out.of, deposit.of);

/** Nobody can move their savings into an account of somebody else's, their spouse's included, without a tax. */
function canMoveTo(from: RetirementAccount, to: RetirementAccount): boolean {
  const [one, other] =
    from.whose && to.whose ? [from.whose, to.whose] : [from.account.ownerId, to.account.ownerId];
  return from !== to && (one === undefined || other === undefined || one === other);
}

/** Money seldom arrives before it left: that takes two banks that tell their days differently. */
const delayOf = (out: Candidate, deposit: Candidate) =>
  deposit.day >= out.day ? deposit.day - out.day : mostDays + out.day - deposit.day;

/** Withdrawals that arrived elsewhere in two or three parts, and these parts. */
function movedInParts(
  candidates: readonly Candidate[],
  arrivals: ReadonlyMap<Candidate, Candidate>,
): ReadonlySet<Candidate> {
  const found = new Set<Candidate>();
  for (const out of candidates) {
    if (out.amount > 0 || arrivals.has(out)) continue;
    const parts = candidates.filter(
      (it) =>
        it.amount > 0 &&
        it.amount < -out.amount &&
        Math.abs(it.day - out.day) <= mostDays &&
        canMoveTo(out.of, it.of) &&
        !found.has(it),
    );
    const group = splitInto(-out.amount, parts, ({ amount }) => amount);
    if (group) for (const it of [out, ...group]) found.add(it);
  }
  return found;
}

function guessOut(
  it: Candidate,
  arrival: Candidate | undefined,
  inParts: ReadonlySet<Candidate>,
): RetirementFlow {
  if (!arrival) return inParts.has(it) ? "rollover" : "distribution";
  return isRoth(arrival.of.kind) && !isRoth(it.of.kind) ? "conversion" : "rollover";
}

/** What goes into a plan at work is told by the W-2, not by its deposits; so is what an employer puts into an IRA. */
function guessIn(
  it: Candidate,
  arrived: ReadonlySet<Candidate>,
  employers: { readonly [kind in RetirementKind]?: string },
): RetirementFlow {
  const isEmployers = employers[it.of.kind]?.includes(it.txn.date.slice(0, 4));
  return arrived.has(it) || !isOwnIra(it.of.kind) || isEmployers ? "internal" : "contribution";
}

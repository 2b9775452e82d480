import { sum } from "platform";
import type { Filing } from "./filing.ts";

/** Form 8582: how much of the loss on rentals counts this year. */
export interface PassiveLimit {
  /** The year's rental result with the losses carried in. */
  readonly net: number;
  /** How much of a loss may be set against other income. */
  readonly allowance: number;
  /** The gains on rentals sold, against which losses may be set, too. */
  readonly gains: number;
  readonly allowed: number;
  /** The loss that is carried to next year, as a positive number. */
  readonly carryover: number;
  readonly magi: number;
  readonly phaseOutFrom: number;
  /** The loss carried in, as a positive number. */
  readonly priorCarryover: number;
}

/** The result of all rentals, before any limit. */
export function rentalNet({ rentals }: Pick<Filing, "rentals">): number {
  return sum(rentals, ({ rents, expenses }) => rents - expenses);
}

/**
 * Undefined without rentals and losses carried in. `otherIncome` is the modified income: all but that of
 * rentals and their sale and Social Security, before the IRA deduction.
 */
export function passiveLimit(
  filing: Filing,
  otherIncome: number,
  fromSales: number,
): PassiveLimit | undefined {
  const { rentals, rules, status, entered } = filing;
  const priorCarryover = Math.abs(entered("passiveCarryover"));
  if (rentals.length === 0 && priorCarryover === 0) return undefined;

  const share = status === "separate" ? 0.5 : 1;
  const phaseOutFrom = share * rules.passivePhaseOutFromMagi;
  const lost = rules.passivePhaseOutRate * Math.max(0, otherIncome - phaseOutFrom);
  const allowance = Math.max(0, share * rules.passiveAllowance - lost);
  const gains = Math.max(0, fromSales);
  const net = rentalNet(filing) - priorCarryover;
  const room = soldTheLast(filing) ? Number.POSITIVE_INFINITY : allowance + gains;
  const allowed = Math.max(net, -room);
  return {
    net,
    allowance,
    gains,
    allowed,
    carryover: allowed - net,
    magi: otherIncome,
    phaseOutFrom,
    priorCarryover,
  };
}

/** Whoever sells their last rental may deduct whatever losses are left. */
function soldTheLast({ rentals, sales }: Filing): boolean {
  const sold = new Set(sales.filter(({ business }) => business).map(({ id }) => id));
  return sold.size > 0 && rentals.every(({ property }) => sold.has(property.id));
}

import { sum } from "platform";
import {
  type RentalExtra,
  type RentalProperty,
  type RentalYear,
  type ScheduleELine,
  value,
} from "../../models/index.ts";
import type { MonarchTxn } from "../../monarch/index.ts";
import { depreciationFor } from "./depreciation.ts";
import { type Improvement, improvementsOf } from "./improvements.ts";
import { type LedgerSources, rentalLedger } from "./rental_ledger.ts";
import { rentedDays } from "./rented_days.ts";
import { type ScheduleEItem, scheduleEItems, spentOn } from "./schedule_e_items.ts";

/** What keeps the figures of a rental from being complete. */
export type ScheduleEGap = "rents" | "unlinked" | "mortgageInterest" | "depreciation";

export interface ScheduleESources extends LedgerSources {
  /** What was entered for this rental and year. */
  readonly rentalYear: RentalYear | undefined;
  /** What a 1098 says that was typed for the house: this rental's part of it. */
  readonly interestTyped: number | undefined;
  /** Whether the device has the bank data of the year. */
  readonly hasBank: boolean;
}

/** One rental's column of Schedule E; every amount is the owner's part, every list has the newest first. */
export class ScheduleE extends value<{
  property: RentalProperty;
  year: number;
  items: readonly ScheduleEItem[];
  loanPayments: readonly MonarchTxn[];
  loanPaid: number;
  improvements: readonly Improvement[];
  /** From soon after the end of service: they may belong to something else. */
  afterService: readonly MonarchTxn[];
  fairRentalDays: number;
  personalDays: number | undefined;
  gaps: readonly ScheduleEGap[];
  /** The dues of the owners' association, as the bank data has them. */
  hoaSeen: number;
  hoaTransactions: readonly MonarchTxn[];
  hoaEntered: number | undefined;
  /** The other rentals of the same business. */
  sharing: readonly RentalProperty[];
  /** Of the shared business, and maybe of another of its rentals. */
  unassigned: readonly MonarchTxn[];
  /** Whether it is run as a business; none while nobody has said so. */
  qbiBusiness: boolean | undefined;
  /** None while nobody has said whether there are any. */
  extras: readonly RentalExtra[] | undefined;
}>() {
  static compute(sources: ScheduleESources): ScheduleE {
    const { property, year, rentalYear, interestTyped, sharing } = sources;
    const { share } = property;
    const ledger = rentalLedger(sources);
    const improvements = improvementsOf(sources, share);
    const { loanPayments, association, afterService, unassigned } = ledger;
    const dues = rentalYear?.amount("hoa");
    const items = scheduleEItems({ property, year, ledger, improvements, rentalYear, interestTyped, share });
    return new ScheduleE({
      property,
      year,
      items,
      loanPayments,
      loanPaid: share * spentOn(loanPayments),
      improvements,
      afterService,
      fairRentalDays: rentalYear?.fairRentalDays ?? rentedDays(property, year),
      personalDays: rentalYear?.personalDays,
      gaps: gapsOf(sources, items, loanPayments.length > 0),
      hoaSeen: share * spentOn(association),
      hoaTransactions: association,
      hoaEntered: dues === undefined ? undefined : share * dues,
      sharing,
      unassigned,
      qbiBusiness: rentalYear?.qbiBusiness ?? property.qbiBusiness,
      extras: rentalYear?.extras,
    });
  }

  /** False when there are expenses, and the rents of the year have left the bank data: that is no loss. */
  get isKnown(): boolean {
    return !this.gaps.includes("rents");
  }

  get rents(): number {
    return this.item("rents")?.amount ?? 0;
  }

  get expenses(): number {
    return sum(this.items, ({ line, amount }) => (line === "rents" ? 0 : amount));
  }

  item(line: ScheduleELine): ScheduleEItem | undefined {
    return this.items.find((item) => item.line === line);
  }
}

function gapsOf(
  sources: ScheduleESources,
  items: readonly ScheduleEItem[],
  hasLoan: boolean,
): readonly ScheduleEGap[] {
  const { property, year, rentalYear, interestTyped, hasBank } = sources;
  const gaps: readonly [gap: ScheduleEGap, applies: boolean][] = [
    ["rents", !hasBank && items.every(({ line }) => line !== "rents")],
    ["unlinked", !property.monarchBusinessId],
    ["mortgageInterest", hasLoan && interestTyped === undefined],
    [
      "depreciation",
      depreciationFor(property, year) === undefined && rentalYear?.amount("depreciation") === undefined,
    ],
  ];
  return gaps.filter(([, applies]) => applies).map(([gap]) => gap);
}

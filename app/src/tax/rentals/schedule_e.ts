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
export type ScheduleEGap = "unlinked" | "mortgageInterest" | "depreciation";

export interface ScheduleESources extends LedgerSources {
  /** What was entered for this rental and year. */
  readonly rentalYear: RentalYear | undefined;
  /** What a 1098 says that was typed for the house: this rental's part of it. */
  readonly interestTyped: number | undefined;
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
    return new ScheduleE({
      property,
      year,
      items: scheduleEItems({ property, year, ledger, improvements, rentalYear, interestTyped, share }),
      loanPayments,
      loanPaid: share * spentOn(loanPayments),
      improvements,
      afterService,
      fairRentalDays: rentalYear?.fairRentalDays ?? rentedDays(property, year),
      personalDays: rentalYear?.personalDays,
      gaps: gapsOf(sources, loanPayments.length > 0),
      hoaSeen: share * spentOn(association),
      hoaTransactions: association,
      hoaEntered: dues === undefined ? undefined : share * dues,
      sharing,
      unassigned,
      extras: rentalYear?.extras,
    });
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

function gapsOf(sources: ScheduleESources, hasLoan: boolean): readonly ScheduleEGap[] {
  const { property, year, rentalYear, interestTyped } = sources;
  const gaps: readonly [gap: ScheduleEGap, applies: boolean][] = [
    ["unlinked", !property.monarchBusinessId],
    ["mortgageInterest", hasLoan && interestTyped === undefined],
    [
      "depreciation",
      depreciationFor(property, year) === undefined && rentalYear?.amount("depreciation") === undefined,
    ],
  ];
  return gaps.filter(([, applies]) => applies).map(([gap]) => gap);
}

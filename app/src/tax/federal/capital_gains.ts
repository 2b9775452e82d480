import type { Filing } from "./filing.ts";
import { saleGains } from "./sale_gains.ts";

/** Schedule D and Form 4797 in short. */
export interface CapitalGains {
  /** All gains and losses, also those carried in. */
  readonly net: number;
  readonly netShortTerm: number;
  readonly netLongTerm: number;
  /** What of `net` counts this year: of a loss only so much. */
  readonly counted: number;
  /** What would count if no rental had been sold. */
  readonly countedOfOthers: number;
  /** The net long-term gain, which is taxed at lower rates; never negative. */
  readonly longTerm: number;
  /** Depreciation that comes back with the gains; 0 when no net long-term gain is left. */
  readonly unrecaptured1250: number;
  /** The loss on rentals sold, which no limit holds back: 0 or negative. */
  readonly section1231Loss: number;
  /** The gain or loss on rentals that were held for a year or less. */
  readonly ordinary: number;
  /** What the sale of rentals brought in all: losses of rentals can be set against it. */
  readonly fromRentals: number;
}

export function capitalGains({ rules, status, sales, entered }: Filing): CapitalGains {
  const sold = saleGains(sales);
  const section1231Gain = Math.max(0, sold.section1231);
  const carriedIn = (input: "shortLossCarried" | "longLossCarried") => Math.abs(entered(input));
  const longTerm =
    entered("longTermGains") + section1231Gain + sold.homesLongTerm - carriedIn("longLossCarried");
  const shortTerm =
    entered("capitalGains") - entered("longTermGains") + sold.homesShortTerm - carriedIn("shortLossCarried");
  const net = longTerm + shortTerm;
  const lossLimit = rules.capitalLossLimit * (status === "separate" ? 0.5 : 1);
  const counted = (gain: number) => Math.max(gain, -lossLimit);
  const longTermGain = Math.max(0, Math.min(longTerm, net));
  // A net short-term loss uses up returned depreciation first, as its worksheet has it.
  const returned = Math.max(0, sold.returnedDepreciation + Math.min(0, shortTerm));
  return {
    net,
    netShortTerm: shortTerm,
    netLongTerm: longTerm,
    counted: counted(net),
    countedOfOthers: counted(net - section1231Gain),
    longTerm: longTermGain,
    unrecaptured1250: longTermGain > 0 ? returned : 0,
    section1231Loss: Math.min(0, sold.section1231),
    ordinary: sold.ordinary,
    fromRentals: sold.section1231 + sold.ordinary,
  };
}

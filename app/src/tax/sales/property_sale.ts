import type { FilingStatus } from "../../models/index.ts";
import { wholeDollars } from "../whole_dollars.ts";
import { TaxRules } from "../years/tax_rules.ts";
import { type HeldHome, homeShare } from "./home_exclusion.ts";
import { isLongTerm } from "./sale_lots.ts";

/** What the sale of a home or a rental comes to. */
export interface PropertySale {
  readonly realized: number;
  readonly basis: number;
  /** Negative for a loss. */
  readonly gain: number;
  /** The part of a gain that gives depreciation back. */
  readonly unrecaptured1250: number;
  /** What the sale of a home leaves untaxed. */
  readonly excluded: number;
  /** Why nothing, or only a part, is left untaxed. */
  readonly note: string | undefined;
  /** 0 for a loss. */
  readonly taxableGain: number;
  readonly longTerm: boolean;
  /** What the loss on a rental, or on an inherited house that was never one's home, takes off: 0 or negative. */
  readonly businessLoss: number;
}

/** All that a sale is worked out from; the amounts are those of the whole property. */
export interface SaleFacts extends HeldHome {
  /** True for a rental, false for a home. */
  readonly business: boolean;
  readonly status: FilingStatus;
  /** Whether the seller's spouse had died in the two years before, so that a couple's exclusion holds. */
  readonly widowed?: boolean | undefined;
  readonly purchasePrice: number;
  readonly improvements: number;
  /** What was taken in all the years. */
  readonly depreciation: number;
  readonly salePrice: number;
  readonly saleCosts: number;
  /** What was inherited counts as held for long, however soon it is sold. */
  readonly isInherited?: boolean | undefined;
  /** The seller's part of the property. */
  readonly share: number;
  /** What a home was worth when it became a rental. */
  readonly lossBasis?: number | undefined;
}

export function propertySale(facts: SaleFacts): PropertySale {
  const { business, purchasePrice, improvements, depreciation, share, lossBasis } = facts;
  const realized = (facts.salePrice - facts.saleCosts) * share;
  const basisFrom = (cost: number) => (cost + improvements - depreciation) * share;
  const basis = basisFrom(purchasePrice);
  const gain = realized - basis;
  const sale = {
    realized,
    basis,
    gain,
    longTerm: facts.isInherited || isLongTerm(facts.acquired, facts.sold),
  };
  if (gain > 0) {
    const unrecaptured1250 = Math.min(gain, depreciation * share);
    const { excluded, note } = exclusion(facts, gain - unrecaptured1250);
    return { ...sale, unrecaptured1250, excluded, note, taxableGain: gain - excluded, businessLoss: 0 };
  }
  // What a home lost in worth before it was let is nobody's business loss.
  const lowestBasis = Math.min(basis, basisFrom(lossBasis ?? purchasePrice));
  const isOwnUse = !business && !(facts.isInherited && facts.lived.length === 0);
  const businessLoss = isOwnUse ? 0 : Math.min(0, realized - lowestBasis);
  return { ...sale, unrecaptured1250: 0, excluded: 0, note: undefined, taxableGain: 0, businessLoss };
}

function exclusion(facts: SaleFacts, gain: number) {
  const { single, joint } = TaxRules.forYear(facts.sold.year).homeSaleExclusion;
  const { share, note } = homeShare(facts);
  const isCouple = facts.status === "joint";
  const most = isCouple || facts.widowed ? joint : single;
  const isOver = !isCouple && gain * share > most;
  const why = facts.widowed ? inherited : forWidowed(single, joint);
  return { excluded: Math.min(most, gain * share), note: note ?? (isOver ? why : undefined) };
}

const forWidowed = (single: number, joint: number) =>
  `One person leaves up to ${wholeDollars(single)} untaxed. For two years after a spouse's death it is ${wholeDollars(joint)}, and the inherited half cost what it was worth on that day`;

const inherited =
  "The half inherited from your spouse cost what it was worth on the day of the death: does the purchase price say so?";

/** A property that was sold in the year. */
export interface SoldProperty {
  /** The id of the rental or home. */
  readonly id: string;
  /** As typed. */
  readonly state: string;
  readonly soldOn: Temporal.PlainDate;
  /** True for a rental, false for a home. */
  readonly business: boolean;
  readonly sale: PropertySale;
}

/** What a sale adds to the income. */
export function incomeOfSale(sold: SoldProperty): number {
  return sold.sale.taxableGain + sold.sale.businessLoss;
}

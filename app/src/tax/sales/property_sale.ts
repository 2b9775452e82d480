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
  /** What a rental's loss takes off the income: 0 or negative. */
  readonly businessLoss: number;
}

/** A property that was sold in the year. */
export interface SoldProperty {
  /** The id of the rental or home. */
  readonly id: string;
  /** As typed. */
  readonly state: string;
  /** True for a rental, false for a home. */
  readonly business: boolean;
  readonly sale: PropertySale;
}

/** What a sale adds to the income. */
export function incomeOfSale(sold: SoldProperty): number {
  return sold.sale.taxableGain + sold.sale.businessLoss;
}

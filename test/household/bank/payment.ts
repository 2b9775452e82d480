import type { BankCategoryName } from "./bank_categories.ts";

/** Money that went in or out of an account of the household, before it gets Monarch's form. */
export interface Payment {
  readonly id: string;
  readonly date: string;
  /** The key of the account. */
  readonly account: string;
  /** Below 0 when it went out. */
  readonly amount: number;
  /** Empty when Monarch knows only the bank's text. */
  readonly merchant: string;
  readonly merchantId?: string;
  readonly category: BankCategoryName;
  /** The bank's own text. */
  readonly text?: string;
  readonly tag?: string;
}

export const merchantIdOf = (name: string): string => `m-${name.toLowerCase().replaceAll(/[^a-z\d]+/g, "-")}`;

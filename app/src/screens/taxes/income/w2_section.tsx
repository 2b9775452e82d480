import type { TaxPageProps } from "../tax_page_props.ts";

/** The W-2s of the year's jobs, and the paystubs that stand in for them. */
export function W2Section(_props: TaxPageProps) {
  return null;
}

import type { TaxPageProps } from "../tax_page_props.ts";

/** Interest, dividends and sales, each against its form. */
export function InvestmentPage(_props: TaxPageProps) {
  return null;
}

import type { TaxPageProps } from "../tax_page_props.ts";

/** The rentals, each with its Schedule E. */
export function BusinessPage(_props: TaxPageProps) {
  return null;
}

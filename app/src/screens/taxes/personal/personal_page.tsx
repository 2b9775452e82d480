import type { TaxPageProps } from "../tax_page_props.ts";

/** Homes, and what a person deducts besides. */
export function PersonalPage(_props: TaxPageProps) {
  return null;
}

import type { TaxPageProps } from "../tax_page_props.ts";

/** What went into the retirement accounts, what came out, and what of it is taxed. */
export function RetirementPage(_props: TaxPageProps) {
  return null;
}

import type { TaxPageProps } from "../tax_page_props.ts";

/** Who files, where they lived and worked, and what they earned there. */
export function ProfilePage(_props: TaxPageProps) {
  return null;
}

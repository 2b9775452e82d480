import { FigureCard } from "../parts/figure_card.tsx";
import type { TaxPageProps } from "../tax_page_props.ts";

/** Who files, where they lived and worked, and what they earned there. */
export function ProfilePage(props: TaxPageProps) {
  return <FigureCard {...props} group="payments" />;
}

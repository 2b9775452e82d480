import { FigureCard } from "../parts/figure_card.tsx";
import { HomesBlock } from "../property/homes/homes_block.tsx";
import type { TaxPageProps } from "../tax_page_props.ts";

/** Homes, and what a person deducts besides. */
export function PersonalPage(props: TaxPageProps) {
  return (
    <>
      <HomesBlock {...props} />
      <FigureCard {...props} group="deductions" />
      <FigureCard {...props} group="other" />
    </>
  );
}

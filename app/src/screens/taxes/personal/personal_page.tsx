import { OrvTwoColumns } from "orv_ui";
import { FigureCard } from "../parts/figure_card.tsx";
import { HomesBlock } from "../property/homes/homes_block.tsx";
import type { TaxPageProps } from "../tax_page_props.ts";

/** Homes, and what a person deducts besides. */
export const PersonalPage = (props: TaxPageProps) => (
  <OrvTwoColumns
    left={<HomesBlock {...props} />}
    right={
      <>
        <FigureCard {...props} group="deductions" />
        <FigureCard {...props} group="other" />
      </>
    }
  />
);

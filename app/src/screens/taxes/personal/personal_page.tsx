import { OrvTwoColumns } from "orv_ui";
import { FigureCard } from "../parts/figure_card.tsx";
import type { TaxPageProps } from "../tax_page_props.ts";
import { HomesBlock } from "./homes/homes_block.tsx";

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

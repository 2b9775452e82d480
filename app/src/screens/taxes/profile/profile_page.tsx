import { OrvTwoColumns } from "orv_ui";
import type { TaxPageProps } from "../tax_page_props.ts";
import { FilingCard } from "./filing_card.tsx";
import { PaymentsCard } from "./payments_card.tsx";
import { TimelineCard } from "./timeline/timeline_card.tsx";
import { W2Section } from "./w2s/w2_section.tsx";

/** Who files, where they lived and worked, and what they earned there. */
export const ProfilePage = (props: TaxPageProps) => (
  <OrvTwoColumns
    left={
      <>
        <FilingCard {...props} />
        <TimelineCard {...props} />
      </>
    }
    right={
      <>
        <W2Section {...props} />
        <PaymentsCard {...props} />
      </>
    }
  />
);

import CardIcon from "@mui/icons-material/CreditCard";
import Button from "@mui/material/Button";
import { Specimen } from "../gallery/specimen.tsx";
import { OrvTwoColumns } from "./orv_columns.tsx";
import { OrvEmpty } from "./orv_empty.tsx";
import { OrvSummary } from "./orv_summary.tsx";

const line = (
  <>
    <b>12</b> cards · <b>$1,240</b>/yr · <b>4y 3m</b> avg age
  </>
);

export default function Summaries() {
  return (
    <>
      <Specimen name="Summary that folds">
        <OrvSummary line={line}>What the totals are made of</OrvSummary>
      </Specimen>
      <Specimen name="Summary that stays open">
        <OrvSummary line={line} folds={false}>
          What the totals are made of
        </OrvSummary>
      </Specimen>
      <Specimen name="Nothing here yet">
        <OrvEmpty
          icon={<CardIcon />}
          title="No cards yet"
          text="Add the cards in your wallet to see what they earn and cost."
          action={<Button variant="contained">Add card</Button>}
        />
      </Specimen>
      <Specimen name="Two columns" wide>
        <OrvTwoColumns left={<OrvSummary line="Left">…</OrvSummary>} right="Right" />
      </Specimen>
    </>
  );
}

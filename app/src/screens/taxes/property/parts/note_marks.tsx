import DuesIcon from "@mui/icons-material/ApartmentOutlined";
import { OrvExplanation } from "orv_ui";
import type { PropertyRecord } from "../../../../catalog/index.ts";
import { CountyTag } from "./county_tag.tsx";

interface Props {
  note?: string | undefined;
  /** What is known of the dues of the owners' association. */
  dues?: string | undefined;
  county?: PropertyRecord | undefined;
  /** Of the property; for its county's record. */
  name?: string;
}

/** Small marks beside a figure: what there is to say of it, behind a tap each. */
export const NoteMarks = ({ note, dues, county, name = "" }: Props) => (
  <>
    {note && <OrvExplanation text={note} />}
    {dues && (
      <OrvExplanation text={dues}>
        <DuesIcon />
      </OrvExplanation>
    )}
    {county && <CountyTag record={county} name={name} />}
  </>
);

import EditIcon from "@mui/icons-material/EditOutlined";
import HouseIcon from "@mui/icons-material/HouseOutlined";
import { OrvIconButton } from "orv_ui";
import { useListened } from "platform/react";
import { PropertyRecords } from "../../../../catalog/index.ts";
import { wholeDollars } from "../../../../tax/index.ts";
import type { RentalCheck, TaxPerson } from "../../../../tax/person/index.ts";
import { CorvanePill } from "../../../../widgets/corvane_pill.tsx";
import { FormsButton } from "../../parts/forms_button.tsx";
import { TaxCard } from "../../parts/tax_card.tsx";
import { showRentalEditor } from "../editors/rental_editor.tsx";
import { CountyTag } from "../parts/county_tag.tsx";
import { shareText } from "../parts/share_text.ts";
import { useCountyRecord } from "../parts/use_county_record.ts";
import { whyNoBill } from "../parts/why_no_bill.ts";
import { rentalRows } from "./rental_rows.tsx";

const colors = ["#60A5FA", "#A78BFA", "#38BDF8", "#C084FC", "#818CF8", "#93C5FD"];

interface Props {
  check: RentalCheck;
  person: TaxPerson;
}

/** One rental's Schedule E of the year, as a list of what it takes. */
export function RentalCard({ check, person }: Props) {
  const { form, share } = check;
  const { property, year, rents, expenses } = form;
  const { address, name, state } = property;
  const county = useCountyRecord(address, year);
  const lookup = useListened(PropertyRecords.instance, (records) => records.statusOf(address));
  const rows = rentalRows(check, person, whyNoBill(address, lookup));
  const counted = rows.filter(({ isDone }) => isDone !== undefined);
  const done = counted.filter(({ isDone }) => isDone).length;
  const isComplete = done === counted.length;
  const facts = [
    state,
    share < 1 && `${shareText(share)} yours`,
    `rent ${wholeDollars(rents)}`,
    `expenses ${wholeDollars(expenses)}`,
  ];
  const color = colors[person.rentals.indexOf(property) % colors.length];
  return (
    <TaxCard
      icon={<HouseIcon style={{ color }} />}
      title={name}
      badge={
        <>
          <CorvanePill
            label={isComplete ? `All ${done} in` : `${done} of ${counted.length} in`}
            tone={isComplete ? "success" : "muted"}
          />
          {county && <CountyTag record={county} name={name} />}
        </>
      }
      blurb={facts.filter(Boolean).join(" · ")}
      end={
        <>
          <span style={rents < expenses ? { color: "var(--orv-danger-text)" } : undefined}>
            {wholeDollars(rents - expenses)}
          </span>
          <FormsButton year={year} />
          <OrvIconButton
            icon={<EditIcon />}
            label={`Edit ${name}`}
            onTap={() => showRentalEditor(property)}
          />
        </>
      }
    >
      {rows.map(({ row }) => row)}
    </TaxCard>
  );
}

import CakeIcon from "@mui/icons-material/CakeOutlined";
import EventIcon from "@mui/icons-material/CalendarMonthOutlined";
import CarIcon from "@mui/icons-material/DirectionsCarOutlined";
import FlightIcon from "@mui/icons-material/FlightTakeoff";
import HotelIcon from "@mui/icons-material/HotelOutlined";
import { useState } from "react";
import { Specimen } from "../gallery/specimen.tsx";
import { optionsOf } from "./option.ts";
import { OrvChoiceButtons, OrvChoicesField } from "./orv_choice_buttons.tsx";
import { OrvChoiceField } from "./orv_choice_field.tsx";
import { OrvPickerField } from "./orv_picker_field.tsx";
import { OrvRangeField } from "./orv_range_field.tsx";
import { OrvSheetChoiceField } from "./orv_sheet_choice_field.tsx";
import { OrvSwitchField } from "./orv_switch_field.tsx";
import { pickOption } from "./pick_option.tsx";

const Kind = {
  hotel: { label: "Hotel", icon: <HotelIcon /> },
  airline: { label: "Airline", icon: <FlightIcon /> },
  car: { label: "Rental car", icon: <CarIcon /> },
  other: { label: "Something with a name too long for the width of a phone" },
} as const;
type Kind = keyof typeof Kind;

const answers = [
  { value: "other", label: "Not one of these" },
  { value: "repair", label: "Repair", detail: "Deducted this year", group: "Elm Street 4" },
  { value: "better", label: "Improvement", detail: "Depreciated over the years", group: "Elm Street 4" },
  { value: "sold", label: "Sold", group: "Oak Lane 12" },
];

const resets = [
  { value: false, label: "Calendar", icon: <EventIcon /> },
  { value: true, label: "Open date", icon: <CakeIcon /> },
];

export default function Choices() {
  const [kind, setKind] = useState<Kind>("hotel");
  const [none, setNone] = useState<Kind>();
  const [odd, setOdd] = useState<Kind>("submarine" as Kind);
  const [onOpenDate, setOnOpenDate] = useState(false);
  const [kinds, setKinds] = useState<Kind[]>(["hotel"]);
  const [years, setYears] = useState<{ min?: number; max?: number }>({ min: 2018 });
  const [isPaid, setPaid] = useState(false);
  const options = optionsOf<Kind>(Kind);
  return (
    <>
      <Specimen name="One from a list">
        <OrvChoiceField label="Kind" options={options} value={kind} onChange={setKind} />
      </Specimen>
      <Specimen name="None yet">
        <OrvChoiceField
          label="Kind"
          options={options}
          value={none}
          onChange={setNone}
          required
          note="It decides what is asked next."
        />
      </Specimen>
      <Specimen name="Stored value that is no option">
        <OrvChoiceField label="Kind" options={options} value={odd} onChange={setOdd} />
      </Specimen>
      <Specimen name="Picked in a sheet">
        <OrvSheetChoiceField label="Type" options={options} value={kind} onChange={setKind} />
      </Specimen>
      <Specimen name="Nothing picked, from groups">
        <OrvPickerField
          label="Monarch charge"
          text={undefined}
          emptyText="Not placed"
          pick={() => pickOption({ title: "What was it for?", options: answers, value: "better" })}
          onPicked={() => {}}
        />
      </Specimen>
      <Specimen name="One among a few">
        <OrvChoiceButtons label="Type" options={options} value={kind} onChange={setKind} />
      </Specimen>
      <Specimen name="Segments">
        <OrvChoiceButtons
          label="Periods"
          hideLabel
          look="segments"
          options={resets}
          value={onOpenDate}
          onChange={setOnOpenDate}
          note="Resets on the calendar — each month, quarter or January."
        />
      </Specimen>
      <Specimen name="Any number">
        <OrvChoicesField label="Kinds shown" options={options} values={kinds} onChange={setKinds} />
        <OrvChoicesField
          label="In a filter"
          look="tags"
          options={options}
          values={kinds}
          onChange={setKinds}
        />
      </Specimen>
      <Specimen name="From where to where">
        <OrvRangeField label="Opened" low={2012} high={2026} value={years} onChange={setYears} />
      </Specimen>
      <Specimen name="Yes or no">
        <OrvSwitchField
          label="Record a payment"
          note={isPaid ? "The ticked services are settled by this charge" : "The services stay unpaid"}
          value={isPaid}
          onChange={setPaid}
        />
      </Specimen>
      <Specimen name="Disabled">
        <OrvChoiceButtons
          label="Type"
          disabled
          options={options.slice(0, 3)}
          value={kind}
          onChange={setKind}
        />
        <OrvChoiceButtons
          label="The last ones"
          look="segments"
          options={options.slice(0, 3).map((option, i) => ({ ...option, disabled: i > 0 }))}
          value="hotel"
          onChange={setKind}
        />
        <OrvSwitchField label="Lived in it before renting" disabled value onChange={setPaid} />
      </Specimen>
    </>
  );
}

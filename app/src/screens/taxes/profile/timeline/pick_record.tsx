import AddIcon from "@mui/icons-material/Add";
import HomeIcon from "@mui/icons-material/HomeOutlined";
import RentalIcon from "@mui/icons-material/KeyOutlined";
import JobIcon from "@mui/icons-material/WorkOutlined";
import { type OrvOption, pickOption } from "orv_ui";
import { Formats, type PersonalHome, type RentalProperty, type Workplace } from "../../../../models/index.ts";
import { wordForUse } from "../../../../tax/person/index.ts";
import { laneColor } from "./lane_colors.ts";

/** Asks for one of the records; of a single one there is nothing to ask. */
async function pickRecord<T>(
  title: string,
  records: readonly T[],
  optionOf: (record: T) => Omit<OrvOption<T>, "value">,
): Promise<T | undefined> {
  if (records.length === 1) return records[0];
  const options = records.map((value) => ({ value, ...optionOf(value) }));
  return (await pickOption({ title, options, value: undefined }))?.value;
}

const optionOfHome = (home: PersonalHome) => ({
  label: home.name,
  detail: wordForUse(home),
  icon: <HomeIcon style={{ color: laneColor("lived") }} />,
});

export const pickHome = (homes: readonly PersonalHome[]) => pickRecord("Which home?", homes, optionOfHome);

/** Asks for one of the homes, or for one that isn't entered yet. */
export async function pickHomeOrNew(
  homes: readonly PersonalHome[],
): Promise<PersonalHome | "new" | undefined> {
  if (homes.length === 0) return "new";
  const options: readonly OrvOption<PersonalHome | "new">[] = [
    ...homes.map((home) => ({ value: home, ...optionOfHome(home) })),
    { value: "new", label: "One that isn't entered yet", icon: <AddIcon /> },
  ];
  return (await pickOption({ title: "Which home?", options, value: undefined }))?.value;
}

export const pickRental = (rentals: readonly RentalProperty[]) =>
  pickRecord("Which rental?", rentals, ({ name, state }) => ({
    label: name,
    detail: state,
    icon: <RentalIcon style={{ color: laneColor("rental") }} />,
  }));

export const pickJob = (jobs: readonly Workplace[]) =>
  pickRecord("Which job?", jobs, ({ employer, state, from }) => ({
    label: employer,
    detail: `${state} · since ${Formats.day(from)}`,
    icon: <JobIcon style={{ color: laneColor("job") }} />,
  }));

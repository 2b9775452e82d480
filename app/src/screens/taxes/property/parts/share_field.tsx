import { OrvNumberField } from "orv_ui";

interface Props {
  /** In percent; none is all of it. */
  value: number | undefined;
  onChange: (percent: number | undefined) => void;
}

/** How much of a property belongs to the person who edits it. */
export const ShareField = ({ value = 100, onChange }: Props) => (
  <OrvNumberField label="You own" suffix="%" value={value} onChange={onChange} />
);

/** What is stored of a share: an empty field, 0 and everything from 100 on mean all of it. */
export const storedShare = (percent: number | undefined) =>
  percent !== undefined && percent > 0 && percent < 100 ? percent : undefined;

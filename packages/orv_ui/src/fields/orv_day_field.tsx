import CalendarIcon from "@mui/icons-material/CalendarTodayOutlined";
import IconButton from "@mui/material/IconButton";
import { memo, useRef } from "react";
import { type DayRange, dayText, readDayOfRange } from "./day_text.ts";
import { loadCalendar, pickDay } from "./pick_day.tsx";
import { TextInput, type TextInputProps } from "./text_input.tsx";
import { isTouched } from "./touch.ts";
import { useMarkChanged } from "./use_form_field.ts";
import { useTyped } from "./use_typed.ts";

interface Props extends Omit<TextInputProps, "prefix" | "suffix">, DayRange {
  /** A stored day may lie outside the range: it stays until the user enters another. */
  value: Temporal.PlainDate | undefined;
  /** Gets `undefined` also for a text that can't be read; the form then refuses to be saved. */
  onChange: (value: Temporal.PlainDate | undefined) => void;
  required?: boolean;
  /** Where the calendar begins while the field is empty; otherwise today. */
  near?: Temporal.PlainDate | undefined;
  /** Also by touch it is typed, as the calendar would have to be turned back for decades. */
  isTyped?: boolean;
}

const sameDay = (a?: Temporal.PlainDate, b?: Temporal.PlainDate) => (a && b ? a.equals(b) : a === b);

/** A day, typed or picked from a calendar. By touch the calendar opens at once, without the keyboard. */
export const OrvDayField = memo(function OrvDayField({
  value,
  onChange,
  first,
  last,
  required = false,
  near,
  isTyped = false,
  ...input
}: Props) {
  const typed = useTyped({
    value,
    onChange,
    read: (text) => readDayOfRange(text, { first, last }),
    write: dayText,
    same: sameDay,
  });
  const markChanged = useMarkChanged();
  const latest = useRef(typed);
  latest.current = typed;
  const choose = async () => {
    const choice = await pickDay({ title: input.label, value, near, first, last, canClear: !required });
    if (!choice) return;
    markChanged();
    latest.current.type(choice.day ? dayText(choice.day) : "");
  };

  return (
    <TextInput
      {...input}
      text={typed.text}
      onText={typed.type}
      problem={typed.problem}
      missing={required && value === undefined}
      onLeave={typed.settle}
      keyboard={{
        inputMode: isTouched() && !isTyped ? "none" : "text",
        autoComplete: "off",
        onFocus: loadCalendar,
        onClick: () => isTouched() && !isTyped && choose(),
      }}
      end={
        <IconButton
          edge="end"
          data-picks-day
          aria-label={`Choose ${input.label}`}
          disabled={input.disabled ?? false}
          onPointerEnter={loadCalendar}
          onClick={choose}
        >
          <CalendarIcon />
        </IconButton>
      }
    />
  );
});

import { memo } from "react";
import { mayBecomeNumber, numberText, readNumberText } from "./number_text.ts";
import { TextInput, type TextInputProps } from "./text_input.tsx";
import { useTyped } from "./use_typed.ts";

export interface NumberFieldProps extends TextInputProps {
  /** `undefined` is an empty field: nobody has looked the number up. 0 is a number. */
  value: number | undefined;
  /** Gets `undefined` also for a text that can't be read; the form then refuses to be saved. */
  onChange: (value: number | undefined) => void;
  required?: boolean;
  signed?: boolean;
  whole?: boolean;
  /** A tap into the field selects what it holds, as it was put there for the user. */
  selects?: boolean;
  /** An amount that isn't whole shows both decimals: 1500.50. So it is with dollars, unless this says otherwise. */
  cents?: boolean;
}

export const OrvNumberField = memo(function OrvNumberField(props: NumberFieldProps) {
  const { value, onChange, required, signed = false, whole = false, selects = false, ...rest } = props;
  const { cents = rest.prefix === "$", ...input } = rest;
  const rules = { signed, whole, prefix: input.prefix, suffix: input.suffix };
  const typed = useTyped({
    value,
    onChange,
    read: (text) => readNumberText(text, rules),
    write: (number) => numberText(number, cents),
  });

  return (
    <TextInput
      {...input}
      text={typed.text}
      onText={typed.type}
      problem={typed.problem}
      saysAtOnce={!mayBecomeNumber(typed.text)}
      missing={required && value === undefined}
      selects={selects || input.autoFocus} // 95 would become 95120
      keyboard={{
        inputMode: signed ? "text" : whole ? "numeric" : "decimal",
        autoComplete: "off",
        ...(selects && { onClick: ({ currentTarget }) => currentTarget.select() }),
      }}
    />
  );
});

/** Dollars. */
export function OrvMoneyField(props: Omit<NumberFieldProps, "prefix" | "whole">) {
  return <OrvNumberField {...props} prefix="$" />;
}

import Button from "@mui/material/Button";
import { type FocusEvent, type FormEvent, type ReactNode, useState } from "react";
import { OrvForm, useOrvForm } from "../fields/orv_form.tsx";
import { OrvNumberField } from "../fields/orv_number_field.tsx";
import { openDialog } from "../layers/layers.ts";
import { useLayer } from "../layers/use_layer.ts";
import styles from "./ask_number.module.css";
import { OrvAlert } from "./orv_alert.tsx";

export interface NumberQuestion {
  title: string;
  /** What the field is called, when not like the dialog. */
  label?: string;
  value?: number | undefined;
  prefix?: string;
  suffix?: string;
  note?: ReactNode;
  signed?: boolean;
  cents?: boolean;
  /** An empty field can't be saved; what is there already is taken away with a button "Clear". */
  required?: boolean;
  /** A figure from elsewhere, offered on a button: "Use Monarch $1,200". */
  suggestion?: { label: string; value: number } | undefined;
  saveLabel?: string;
}

/** `value` is undefined when the user left the field empty or cleared it. */
export interface NumberAnswer {
  readonly value: number | undefined;
}

/** Asks for one number. Gives nothing when the dialog is dismissed. */
export function askNumber(question: NumberQuestion): Promise<NumberAnswer | undefined> {
  return openDialog<NumberAnswer>(<NumberDialog {...question} />);
}

/** So that typing replaces the number. */
const selectAll = ({ target }: FocusEvent) => target instanceof HTMLInputElement && target.select();

function NumberDialog(props: NumberQuestion) {
  const { title, label = title, suggestion, required = false, saveLabel = "Save", ...field } = props;
  const { close } = useLayer<NumberAnswer>();
  const form = useOrvForm();
  const [value, setValue] = useState(props.value);

  const save = (event: FormEvent) => {
    event.preventDefault();
    if (form.check()) close({ value });
  };
  return (
    <form onSubmit={save} onFocus={selectAll} noValidate className={styles.form}>
      <OrvAlert
        title={title}
        actions={
          <>
            {required && props.value !== undefined && (
              <Button className={styles.clear} onClick={() => close({ value: undefined })}>
                Clear
              </Button>
            )}
            <Button onClick={() => close()}>Cancel</Button>
            <Button type="submit" variant="contained">
              {saveLabel}
            </Button>
          </>
        }
      >
        <div className={styles.fields}>
          <OrvForm form={form}>
            <OrvNumberField
              {...field}
              label={label}
              required={required}
              value={value}
              onChange={setValue}
              autoFocus
            />
          </OrvForm>
          {suggestion && (
            <Button variant="outlined" onClick={() => close({ value: suggestion.value })}>
              {suggestion.label}
            </Button>
          )}
        </div>
      </OrvAlert>
    </form>
  );
}

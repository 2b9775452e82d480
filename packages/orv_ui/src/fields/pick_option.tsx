import { Fragment, type ReactNode } from "react";
import { showOrvSheet } from "../layers/layers.ts";
import { useLayer } from "../layers/use_layer.ts";
import { ListRow } from "../lists/list_row.tsx";
import { ListSheet } from "../lists/list_sheet.tsx";
import { keyOf, type OrvOption } from "./option.ts";
import styles from "./pick_option.module.css";

interface Question<T> {
  title: string;
  icon?: ReactNode;
  options: readonly OrvOption<T>[];
  value: T | undefined;
  /** Shown below the options, for instance why there are so few. */
  note?: ReactNode;
}

/** Lets the user pick one of the options in a sheet. Gives nothing when the sheet is dismissed. */
export function pickOption<T>(question: Question<T>): Promise<OrvOption<T> | undefined> {
  return showOrvSheet<OrvOption<T>>(<OptionSheet {...question} />, { maxHeight: 0.72 });
}

function OptionSheet<T>({ title, icon, options, value, note }: Question<T>) {
  const { close } = useLayer<OrvOption<T>>();
  return (
    <ListSheet title={title} icon={icon}>
      {options.map((option, i) => (
        <Fragment key={keyOf(option)}>
          {option.group && option.group !== options[i - 1]?.group && (
            <h3 className={styles.group}>{option.group}</h3>
          )}
          <ListRow
            icon={option.icon}
            label={option.label}
            detail={option.detail}
            isCurrent={Object.is(option.value, value)}
            onPick={() => close(option)}
          />
        </Fragment>
      ))}
      {note}
    </ListSheet>
  );
}

import Button from "@mui/material/Button";
import { OrvEditDialog, OrvMoneyField, openDialog, useEditorAround } from "orv_ui";
import { useState } from "react";
import { wholeDollars } from "../../../tax/index.ts";
import { partProblem } from "./part_problem.ts";

export interface FigureBox {
  readonly key: string;
  readonly label: string;
  readonly note?: string | undefined;
  /** What the bank data says; a button takes it over, in whole dollars as on a form. */
  readonly seen?: number | undefined;
  /** The key of the box of which this one is a part. */
  readonly partOf?: string | undefined;
}

/** The answer to each box; none where it was left empty. */
export type Typed = { readonly [key: string]: number | undefined };

interface Question {
  readonly title: string;
  readonly boxes: readonly FigureBox[];
  readonly values: Typed;
  readonly signed?: boolean;
  /** Another answer than figures, such as "None sold". */
  readonly instead?: { readonly label: string; readonly onTap: () => unknown } | undefined;
  /** Writes the answers that have changed: others may have been given elsewhere meanwhile. */
  readonly onSave: (typed: Typed) => unknown;
}

/** Asks for the boxes of a form. */
export const askFigures = (question: Question) => openDialog(<FiguresDialog {...question} />);

function FiguresDialog({ title, boxes, values, signed = false, instead, onSave }: Question) {
  const [typed, setTyped] = useState(values);
  const isFilled = boxes.some(({ key }) => values[key] !== undefined);
  const save = (answers: Typed) =>
    onSave(Object.fromEntries(Object.entries(answers).filter(([key, value]) => value !== values[key])));
  const cleared = Object.fromEntries(boxes.map(({ key }) => [key, undefined]));
  // The parts before a move stand beside the figure of the whole year, which alone doesn't need them.
  const isOnlyOne = boxes.filter(({ key }) => !key.includes(".before.")).length === 1;
  return (
    <OrvEditDialog
      title={title}
      onSave={() => save(typed)}
      removeLabel="Clear"
      onRemove={isFilled ? () => save(cleared) : undefined}
    >
      {boxes.map(({ key, label, note, seen, partOf }, i) => (
        <div key={key}>
          <OrvMoneyField
            label={label}
            note={note}
            error={partOf && partProblem(typed[key], typed[partOf])}
            signed={signed}
            autoFocus={i === 0}
            value={typed[key]}
            onChange={(value) => setTyped((before) => ({ ...before, [key]: value }))}
          />
          {seen !== undefined && (
            <Seen
              amount={Math.round(seen)}
              onTake={(value) => {
                const all = { ...typed, [key]: value };
                setTyped(all);
                return isOnlyOne ? () => save(all) : undefined;
              }}
            />
          )}
        </div>
      ))}
      {signed && <p>Proceeds less basis; a loss is negative.</p>}
      {instead && <Instead {...instead} />}
    </OrvEditDialog>
  );
}

interface SeenProps {
  amount: number;
  /** Gives what saves it, where that is all there is to answer. */
  onTake: (amount: number) => (() => unknown) | undefined;
}

function Seen({ amount, onTake }: SeenProps) {
  const { isWriting, finish } = useEditorAround();
  const take = () => {
    const save = onTake(amount);
    if (save) void finish(save, "Could not save");
  };
  return (
    <Button size="small" disabled={isWriting} onClick={take}>
      Use Monarch's {wholeDollars(amount)}
    </Button>
  );
}

function Instead({ label, onTap }: NonNullable<Question["instead"]>) {
  const { isWriting, finish } = useEditorAround();
  return (
    <Button disabled={isWriting} onClick={() => finish(onTap, "Could not save")}>
      {label}
    </Button>
  );
}

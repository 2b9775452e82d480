import type { ReactNode } from "react";
import { CheckRow } from "./check_row.tsx";
import { checkFigure, type FigureOfForm } from "./figure_check.ts";

interface Props extends FigureOfForm {
  /** "1099-INT". */
  tag: string;
  beside?: ReactNode;
  detail?: ReactNode;
  onTap: () => void;
}

/** A figure that a form will tell, and whether what was typed agrees with what is known already. */
export function FormRow({ tag, beside, detail, onTap, ...figure }: Props) {
  const { caption, ...check } = checkFigure(figure);
  const isTyped = figure.typed !== undefined;
  return (
    <CheckRow
      {...check}
      tag={tag}
      caption={isTyped ? figure.label : caption}
      beside={beside}
      detail={
        <>
          {isTyped && <div>{caption}</div>}
          {detail}
        </>
      }
      onTap={onTap}
    />
  );
}

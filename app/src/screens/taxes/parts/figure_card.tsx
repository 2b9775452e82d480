import type { ReactNode } from "react";
import { inputKey } from "../../../tax/index.ts";
import { paymentsAnswered } from "../../../tax/person/index.ts";
import type { TaxPageProps } from "../tax_page_props.ts";
import { type FigureGroup, figureGroups } from "./figure_groups.tsx";
import { FigureRow } from "./figure_row.tsx";
import { figureSuggestion } from "./figure_suggestion.ts";
import { FormsButton } from "./forms_button.tsx";
import { noteOnInput, shownInputs } from "./shown_inputs.ts";
import { TaxCard } from "./tax_card.tsx";

interface Props extends TaxPageProps {
  group: FigureGroup;
  /** Rows above the typed amounts: what is known already. */
  summary?: ReactNode;
  /** Below the rows: buttons that add something. */
  actions?: ReactNode;
}

/** The typed amounts of one matter, with what is known about it. */
export function FigureCard({ person, year, group, summary, actions }: Props) {
  const { title, blurb, icon } = figureGroups[group];
  const taxYear = person.taxYears.get(year);
  return (
    <TaxCard
      about={group}
      icon={icon}
      title={title}
      blurb={blurb}
      end={<FormsButton year={year} />}
      actions={actions}
    >
      {summary}
      {shownInputs(person, year, group).map((input) => (
        <FigureRow
          key={input}
          year={year}
          input={input}
          typed={taxYear?.amount(inputKey(input))}
          answered={paymentsAnswered(person, year)[input]}
          seen={figureSuggestion(person, year, input)}
          note={noteOnInput(person, year, input)}
        />
      ))}
    </TaxCard>
  );
}

import { OrvPage, OrvRow, OrvTwoColumns, openPage } from "orv_ui";
import { wholeDollars } from "../../../tax/index.ts";
import { federalYear, stateYear } from "../../../tax/person/index.ts";
import { TaxCard } from "../parts/tax_card.tsx";
import { useTaxPerson } from "../use_tax_person.ts";

export const showReturn = (year: number) => openPage(<ReturnPage year={year} />);

/** The year's returns, line by line, to read. */
function ReturnPage({ year }: { year: number }) {
  const person = useTaxPerson();
  const { federal } = federalYear(person, year);
  return (
    <OrvPage title={`${year} return`}>
      <OrvTwoColumns
        left={
          <TaxCard title="Federal" end={wholeDollars(federal.refund)}>
            {federal.incomeLines.map(({ label, amount }) => (
              <OrvRow key={label} title={label} amount={wholeDollars(amount)} />
            ))}
          </TaxCard>
        }
        right={stateYear(person, year).map(({ state, lines }) => (
          <TaxCard key={state} title={state}>
            {lines.map(({ label, amount }) => (
              <OrvRow key={label} title={label} amount={wholeDollars(amount)} />
            ))}
          </TaxCard>
        ))}
      />
    </OrvPage>
  );
}

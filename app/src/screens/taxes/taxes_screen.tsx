import { OrvChoiceButtons } from "orv_ui";
import { useState } from "react";
import { firstTaxYear } from "../../tax/person/index.ts";
import { TabPage } from "../../widgets/tab_page.tsx";
import { FormsButton } from "./parts/forms_button.tsx";
import { type TaxSection, taxSections } from "./tax_sections.ts";
import styles from "./taxes_screen.module.css";
import { useTaxPerson } from "./use_tax_person.ts";

/** The tab of a person's taxes: one year at a time, in sections. */
export function TaxesScreen() {
  const person = useTaxPerson();
  const [year, setYear] = useState(person.today.year - 1);
  const [section, setSection] = useState<TaxSection>("profile");
  const { Page } = taxSections[section];
  const years = Array.from({ length: person.today.year - firstTaxYear + 1 }, (_, i) => firstTaxYear + i);
  return (
    <TabPage title="Taxes" actions={<FormsButton year={year} />}>
      <div className={styles.controls}>
        <OrvChoiceButtons
          label="Year"
          hideLabel
          look="switch"
          options={years.map((value) => ({ value, label: `${value}` }))}
          value={year}
          onChange={setYear}
        />
        <OrvChoiceButtons
          label="Section"
          hideLabel
          look="switch"
          options={Object.entries(taxSections).map(([value, { label }]) => ({
            value: value as TaxSection,
            label,
          }))}
          value={section}
          onChange={setSection}
        />
      </div>
      <Page person={person} year={year} />
    </TabPage>
  );
}

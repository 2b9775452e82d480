import { OrvPage, openPage } from "orv_ui";
import { figuresJson } from "../../../tax/index.ts";
import styles from "./tax_rules_page.module.css";

/** Shows the law's figures by which a year is worked out. */
export const showTaxRules = (year: number) => openPage(<TaxRulesPage year={year} />);

const TaxRulesPage = ({ year }: { year: number }) => (
  <OrvPage title={`Tax rules of ${year}`}>
    <pre className={styles.rules}>{JSON.stringify(figuresJson(year), null, 2)}</pre>
  </OrvPage>
);

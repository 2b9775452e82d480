import { useListened } from "platform/react";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { TaxNotice } from "../../taxes/notices/tax_notice.tsx";
import styles from "./whose_questions.module.css";

/** Whose taxes the questions are about, while that isn't the household: without a word, its own would seem answered. */
export function WhoseQuestions() {
  const store = CorvaneStore.instance;
  const taxpayer = useListened(store, ({ taxpayer }) => taxpayer);
  if (!taxpayer) return null;
  return (
    <div className={styles.note}>
      <TaxNotice action={{ label: "Ask about mine", onTap: () => store.setTaxpayer(undefined) }}>
        What is asked about taxes is about <b>{taxpayer.name}</b>'s, as you chose under Taxes.
      </TaxNotice>
    </div>
  );
}

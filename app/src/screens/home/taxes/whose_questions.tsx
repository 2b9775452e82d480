import { useListened } from "platform/react";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { TaxNotice } from "../../taxes/notices/tax_notice.tsx";

/** Whose taxes the questions are about, while that isn't the household: without a word, its own would seem answered. */
export function WhoseQuestions() {
  const store = CorvaneStore.instance;
  const taxpayer = useListened(store, ({ taxpayer }) => taxpayer);
  if (!taxpayer) return null;
  return (
    <TaxNotice action={{ label: "Ask about mine", onTap: () => store.setTaxpayer(undefined) }}>
      You chose <b>{taxpayer.name}</b>'s taxes, so the questions about taxes are about theirs.
    </TaxNotice>
  );
}

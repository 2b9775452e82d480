import { pickOption, useAction } from "orv_ui";
import { codeKey, codeOf, distributionCodes } from "../../../tax/person/index.ts";
import { answer } from "../parts/answer.ts";
import { CheckRow } from "../parts/check_row.tsx";
import { saveAmounts } from "../parts/save_amounts.ts";
import type { TaxPageProps } from "../tax_page_props.ts";

interface Props extends TaxPageProps {
  /** The account or payer whose 1099-R it is. */
  senderId: string;
  /** What is open until the code is said. */
  open: keyof typeof questions | undefined;
}

const questions = {
  countsAsEarly: "Early, which costs 10% more. Does an exception apply?",
  isEarly: "Was it early? The code in box 7 tells",
  isTaxed: "Is all of it taxed? The code in box 7 tells",
};

/** What a withdrawal was, which its tax hangs on: the form has a code for it. */
export function CodeRow({ person, year, senderId, open }: Props) {
  const known = codeOf(person, year, senderId);
  const [ask] = useAction("Could not save", async () => {
    const options = distributionCodes.map((value) => ({ value, label: value.label, detail: value.detail }));
    const choice = await pickOption({ title: "Code in box 7", options, value: known });
    if (!choice) return;
    await answer(year, `Code ${choice.label}`, () =>
      saveAmounts(year, { [codeKey(senderId)]: choice.value.number }),
    );
  });
  if (!known && !open) return null;
  return (
    <CheckRow
      mark={known ? "done" : "open"}
      tag="BOX 7"
      caption={known ? `Code ${known.label}` : questions[open!]}
      detail={known?.detail}
      onTap={ask}
    />
  );
}

import { pickOption, useAction } from "orv_ui";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { wholeDollars } from "../../../tax/index.ts";
import type { SaverYear } from "../../../tax/person/index.ts";
import { answer } from "../parts/answer.ts";
import { CheckRow } from "../parts/check_row.tsx";

interface Props {
  of: SaverYear["contributions"];
  who: string | undefined;
  /** As answered; undefined while it is left to the app. */
  chosen: boolean | undefined;
  year: number;
}

/** What of a contribution to a traditional IRA is deducted, and the question whether it is to be. */
export function IraDeductionRow({ of, who, chosen, year }: Props) {
  const { traditional, deducted, nondeductible, nondeductibleChosen, backdoor } = of;
  const [ask] = useAction("Could not save", async () => {
    const choice = await pickOption({
      title: `Your ${wholeDollars(traditional)} traditional IRA contribution`,
      options: [
        ...choices,
        {
          value: undefined,
          label: "Decide by itself",
          detail: backdoor ? "It was converted, so: nondeductible." : "Nothing converted, so: deducted.",
        },
      ],
      value: chosen,
    });
    if (!choice || choice.value === chosen) return;
    await answer(year, choice.label, () =>
      CorvaneStore.instance.editTaxYear(year, (it) => it.copyWith({ iraNondeductible: choice.value })),
    );
  });
  const why = backdoor && chosen === undefined ? ": converted, a backdoor Roth" : "";
  return (
    <CheckRow
      mark={chosen !== undefined || backdoor ? "done" : "open"}
      tag="IRA"
      caption={
        nondeductibleChosen
          ? `${wholeDollars(nondeductible)} nondeductible${why}`
          : `Deducted ${wholeDollars(deducted)} of ${wholeDollars(traditional)}`
      }
      detail={who}
      onTap={ask}
    />
  );
}

const choices = [
  { value: false, label: "Deduct what the limits allow", detail: "An ordinary traditional IRA." },
  {
    value: true,
    label: "Nondeductible (backdoor Roth)",
    detail: "Basis on Form 8606, so its conversion to Roth is not taxed.",
  },
];

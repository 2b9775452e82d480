import PensionIcon from "@mui/icons-material/ElderlyOutlined";
import Button from "@mui/material/Button";
import { OrvRow, useAction } from "orv_ui";
import { withFigure } from "../../../models/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import type { PensionDeposits } from "../../../tax/index.ts";
import { isPensionKey, notPensionKey } from "../../../tax/person/index.ts";
import { answer } from "../parts/answer.ts";

/** Deposits that were said to be no pension: that holds for all later years, so it can be taken back in each. */
export function NotPensionRow({ payer: { id, name }, year }: { payer: PensionDeposits; year: number }) {
  const [count] = useAction("Could not save", () =>
    answer(year, `${name} is a pension`, () =>
      CorvaneStore.instance.editTaxYear(year, (it) =>
        it.copyWith({
          amounts: withFigure(it.amounts, isPensionKey(id), 1),
          leftOut: (it.leftOut ?? []).filter((key) => key !== notPensionKey(id)),
        }),
      ),
    ),
  );
  return (
    <OrvRow
      icon={<PensionIcon />}
      title={name}
      detail="Not a pension"
      end={
        <Button size="small" onClick={count}>
          It is one
        </Button>
      }
    />
  );
}

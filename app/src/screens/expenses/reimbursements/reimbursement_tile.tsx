import BackIcon from "@mui/icons-material/UndoRounded";
import { OrvRow } from "orv_ui";
import { memo } from "react";
import { Formats, type Reimbursement } from "../../../models/index.ts";
import { bandColors } from "../expense_bands.ts";

interface Props {
  reimbursement: Reimbursement;
  onTap: (reimbursement: Reimbursement) => void;
}

/** A reimbursement. */
export const ReimbursementTile = memo(function ReimbursementTile({ reimbursement, onTap }: Props) {
  const { date, notes, amount } = reimbursement;
  const color = bandColors.reimbursed;
  return (
    <OrvRow
      icon={<BackIcon style={{ color }} />}
      title={Formats.day(date)}
      detail={notes}
      amount={<span style={{ color }}>{Formats.money(amount)}</span>}
      onTap={() => onTap(reimbursement)}
    />
  );
});

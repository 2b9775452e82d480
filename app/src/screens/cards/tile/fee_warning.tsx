import WarningIcon from "@mui/icons-material/WarningAmberRounded";
import { OrvExplanation, OrvTone } from "orv_ui";
import type { FeeCharge } from "../../../insights/index.ts";
import { Formats } from "../../../models/index.ts";

/** Beside a card whose bank charged another annual fee than the one that is recorded. */
export function FeeWarning({ fee }: { fee: FeeCharge }) {
  const amount = Formats.money(Math.abs(fee.charge.amount));
  const day = Formats.day(Temporal.PlainDate.from(fee.date));
  return (
    <OrvExplanation text={`Monarch saw a ${amount} annual fee on ${day}`}>
      <WarningIcon style={{ color: OrvTone.warning }} />
    </OrvExplanation>
  );
}

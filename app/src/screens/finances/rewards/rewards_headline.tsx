import { OrvFigure, OrvFigures } from "orv_ui";
import type { RewardsReport } from "../../../insights/index.ts";
import { aboutDollars, isWorthATalk, wholeDollars } from "./reward_words.ts";

/** What was earned, and what was missed. */
export function RewardsHeadline({ report }: { report: RewardsReport }) {
  const { spend, earned, missed, rate } = report;
  const hasMissed = isWorthATalk(missed);
  return (
    <OrvFigures>
      <OrvFigure
        label="Earned"
        value={aboutDollars(earned)}
        note={`on ${wholeDollars(spend)} · ${rate.toFixed(1)}% back`}
      />
      <OrvFigure
        label="Missed"
        value={aboutDollars(missed)}
        tone={hasMissed ? "warning" : "success"}
        note={hasMissed ? "with the best card each time" : "every purchase on its best card"}
      />
    </OrvFigures>
  );
}

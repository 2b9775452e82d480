import MissedIcon from "@mui/icons-material/Cancel";
import AchievedIcon from "@mui/icons-material/CheckCircle";
import PendingIcon from "@mui/icons-material/HourglassTop";
import type { OrvTone } from "orv_ui";
import type { ReactElement } from "react";
import { BonusStatus } from "../../../models/index.ts";

/** How each status of a bonus is shown; `optionsOf` takes the whole table. */
export const bonusStatuses: {
  readonly [status in BonusStatus]: {
    readonly label: string;
    readonly icon: ReactElement;
    readonly tone: OrvTone;
  };
} = {
  pending: { ...BonusStatus.pending, icon: <PendingIcon />, tone: "warning" },
  achieved: { ...BonusStatus.achieved, icon: <AchievedIcon />, tone: "success" },
  missed: { ...BonusStatus.missed, icon: <MissedIcon />, tone: "danger" },
};

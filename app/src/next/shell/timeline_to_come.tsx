import TimelineIcon from "@mui/icons-material/TimelineRounded";
import { OrvEmpty } from "orv_ui";

/** Until there is a timeline to show. */
export function TimelineToCome() {
  return (
    <OrvEmpty
      icon={<TimelineIcon />}
      title="Timeline"
      text="Where you lived, worked and banked will be here, encrypted for your devices only."
    />
  );
}

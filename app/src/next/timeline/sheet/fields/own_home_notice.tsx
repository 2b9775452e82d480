import HomeIcon from "@mui/icons-material/HomeOutlined";
import Button from "@mui/material/Button";
import { eventLooks } from "../../event_looks.tsx";
import type { EventFields } from "../use_event_fields.ts";
import { Notice } from "./notice.tsx";

/** While nobody knows where the user lives that day: the way to a move, which takes along what is typed. */
export function OwnHomeNotice({ form, enterAs }: EventFields) {
  if (!form.mayBeOwnHome) return null;
  const enterMove = () => enterAs("moved", { tenure: "owned", homeMode: form.acquisition });
  return (
    <Notice
      icon={<HomeIcon />}
      color={eventLooks.moved.color}
      action={<Button onClick={enterMove}>Enter it there</Button>}
    >
      Do you live here? The home you live in is entered under “Moved”.
    </Notice>
  );
}

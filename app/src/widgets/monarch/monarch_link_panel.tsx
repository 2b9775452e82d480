import ChevronIcon from "@mui/icons-material/ChevronRight";
import UnlinkedIcon from "@mui/icons-material/LinkOff";
import { OrvActionList, OrvRow } from "orv_ui";
import type { ReactNode } from "react";
import { MonarchBadge } from "./monarch_badge.tsx";

interface Props {
  /** What the link says to the user: it is there, it was and leads nowhere now, or there never was one. */
  state: "found" | "gone" | "none";
  title: string;
  detail: string;
  onTap: () => void;
  /** A row on what is wrong with the record. */
  children?: ReactNode;
}

/** What a record is linked to in Monarch. A tap links it to something else. */
export function MonarchLinkPanel({ state, title, detail, onTap, children }: Props) {
  return (
    <OrvActionList>
      <OrvRow
        icon={state === "found" ? <MonarchBadge size={36} /> : <UnlinkedIcon />}
        tone={state === "gone" ? "warning" : undefined}
        title={title}
        detail={detail}
        onTap={onTap}
        end={<ChevronIcon />}
      />
      {children}
    </OrvActionList>
  );
}

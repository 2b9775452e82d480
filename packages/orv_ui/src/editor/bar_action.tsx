import HistoryIcon from "@mui/icons-material/History";
import IconButton from "@mui/material/IconButton";
import Tooltip from "@mui/material/Tooltip";
import type { ReactNode } from "react";

interface Props {
  icon: ReactNode;
  label: string;
  /** Without it the action is shown, but can't be used now. */
  onTap?: (() => unknown) | undefined;
}

/** An icon in the bar of a page that says what it does. */
export function OrvBarAction({ icon, label, onTap }: Props) {
  return (
    <Tooltip title={label}>
      <IconButton aria-label={label} disabled={!onTap} onClick={onTap}>
        {icon}
      </IconButton>
    </Tooltip>
  );
}

/** Opens the edit history of a record; one that is just being added has none yet. */
export function OrvHistoryAction({ isNew, onTap }: { isNew: boolean; onTap: (() => unknown) | undefined }) {
  const label = isNew ? "Edit history (available after saving)" : "Edit history";
  return <OrvBarAction icon={<HistoryIcon />} label={label} onTap={isNew ? undefined : onTap} />;
}

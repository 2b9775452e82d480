import IconButton from "@mui/material/IconButton";
import type { ReactNode } from "react";

interface Props {
  icon: ReactNode;
  label: string;
  /** Without it the action is shown, but can't be used now. */
  onTap?: (() => unknown) | undefined;
}

/** An icon that does something, and tells what under the pointer and to a screen reader. */
export function OrvIconButton({ icon, label, onTap }: Props) {
  return (
    <IconButton aria-label={label} data-tooltip={label} disabled={!onTap} onClick={onTap}>
      {icon}
    </IconButton>
  );
}

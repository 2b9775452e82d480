import IconButton from "@mui/material/IconButton";
import type { ReactNode } from "react";

interface Props {
  icon: ReactNode;
  label: string;
  /**
   * Without it the action is shown, but can't be used now. It keeps the focus: who counts down ends at 0, not nowhere.
   */
  onTap?: (() => unknown) | undefined;
}

/** An icon that does something, and tells what under the pointer and to a screen reader. */
export function OrvIconButton({ icon, label, onTap }: Props) {
  return (
    <IconButton
      aria-label={label}
      data-tooltip={label}
      aria-disabled={!onTap || undefined}
      disableRipple={!onTap}
      onClick={onTap}
    >
      {icon}
    </IconButton>
  );
}

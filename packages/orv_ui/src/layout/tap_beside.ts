import type { MouseEvent } from "react";

const usable = "a, button, input, label, select, textarea, [role=button], [contenteditable]";

/** For a part that is as a whole a larger target for one of the buttons in it: a tap on none of them. */
export function tapBeside(onTap: (() => void) | undefined) {
  if (!onTap) return undefined;
  return ({ currentTarget, target }: MouseEvent<HTMLElement>) => {
    const tapped = target as Element;
    if (!currentTarget.contains(tapped)) return; // a menu or a page that was opened from it
    if (currentTarget.contains(tapped.closest(usable))) return;
    if (getSelection()?.isCollapsed === false) return; // somebody marks a text to copy it
    onTap();
  };
}

import Tooltip from "@mui/material/Tooltip";
import { useEffect, useState } from "react";
import { layers } from "../layers/layers.ts";

/** Not wherever the mouse passes by, nor at a short tap. */
const delay = 400;

/**
 * Tells what the buttons do that show only an icon: their `data-tooltip`. One for all of them, since Material's own
 * around each button took a third of the time in which a tab is shown.
 */
export function ButtonNames() {
  const [button, setButton] = useState<HTMLElement>();
  const [isOpen, setOpen] = useState(false);
  useEffect(() => {
    return followButtons((pointedAt) => {
      setOpen(pointedAt !== undefined);
      if (pointedAt) setButton(pointedAt); // the last one stays while its name fades away
    });
  }, []);
  return (
    <Tooltip
      open={isOpen}
      title={button?.dataset.tooltip}
      placement={sideOf(button)}
      slotProps={{ popper: { anchorEl: button } }}
    >
      <span hidden />
    </Tooltip>
  );
}

/** Below the button, unless its style sheet says `--orv-tooltip-side`. */
function sideOf(button: HTMLElement | undefined): "bottom" | "right" | "top" {
  const side = button && getComputedStyle(button).getPropertyValue("--orv-tooltip-side");
  return side === "right" || side === "top" ? side : "bottom";
}

/**
 * Hands on the button on which a mouse rests, a finger is held, or to which the keyboard has brought the focus. None
 * after a click, until the user is back: the name would cover what comes next.
 */
function followButtons(onChange: (pointedAt: HTMLElement | undefined) => void): () => void {
  const stop = new AbortController();
  let current: Element | null = null;
  let timer = 0;

  const hide = () => {
    clearTimeout(timer);
    onChange(undefined);
  };
  const turnTo = (button: HTMLElement | null) => {
    current = button;
    hide();
    if (button) timer = window.setTimeout(onChange, delay, button);
  };
  const buttonOf = ({ target }: Event) => (target as Element).closest<HTMLElement>("[data-tooltip]");

  const listen = <K extends keyof DocumentEventMap>(
    type: K,
    listener: (event: DocumentEventMap[K]) => void,
  ) => document.addEventListener(type, listener, { signal: stop.signal, capture: true });
  listen("pointerover", (event) => {
    if (buttonOf(event) !== current) turnTo(buttonOf(event)); // not from its icon to its edge
  });
  listen("pointerout", (event) => {
    if (!event.relatedTarget) turnTo(null); // the mouse has left the window, or the finger the screen
  });
  listen("focusin", (event) => {
    if ((event.target as Element).matches(":focus-visible")) turnTo(buttonOf(event));
  });
  listen("focusout", (event) => {
    if (buttonOf(event) === current) turnTo(null);
  });
  listen("click", hide);
  listen("keydown", hide);
  const unlisten = layers.listen(hide); // what opens or closes comes between the name and its button
  return () => {
    unlisten();
    clearTimeout(timer);
    stop.abort();
  };
}

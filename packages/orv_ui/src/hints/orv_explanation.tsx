import InfoIcon from "@mui/icons-material/InfoOutlined";
import Tooltip from "@mui/material/Tooltip";
import { type PointerEvent, type ReactNode, useCallback, useEffect, useRef, useState } from "react";
import styles from "./orv_explanation.module.css";

interface Props {
  /** What it says, in a sentence or two. */
  text: string;
  /** What is tapped: an icon or a word. */
  children?: ReactNode;
}

/** Not wherever the mouse passes by. */
const hoverDelay = 300;

/** Something that explains itself: at a tap, under the mouse, to the keyboard and to a screen reader. */
export function OrvExplanation({ text, children = <InfoIcon /> }: Props) {
  const button = useRef<HTMLButtonElement>(null);
  const bubble = useRef<HTMLDivElement>(null);
  const timer = useRef(0);
  const [isOpen, setOpen] = useState(false);
  const [wasOpen, setWasOpen] = useState(false); // a tooltip around each would slow down a long list
  const [isLong, setLong] = useState(false); // only then does it take taps from what lies below it
  const measure = useCallback((shown: HTMLElement | null) => {
    if (shown) setLong(shown.scrollHeight > shown.clientHeight);
  }, []);
  const open = () => {
    clearTimeout(timer.current); // or it would open again once it was closed
    setWasOpen(true);
    setOpen(true);
  };
  const hover = ({ pointerType, type, relatedTarget }: PointerEvent) => {
    if (pointerType !== "mouse") return;
    clearTimeout(timer.current);
    if (type === "pointerenter") timer.current = window.setTimeout(open, hoverDelay);
    else if (!isIn(relatedTarget, button.current, bubble.current)) setOpen(false); // a long text is scrolled
  };

  useEffect(() => {
    if (!isOpen) return;
    const stop = new AbortController();
    const { signal } = stop;
    const close = () => setOpen(false);
    const closeByKey = (event: KeyboardEvent) => {
      if (event.key === "Escape") event.preventDefault(); // it doesn't close the page as well
      close();
    };
    const closeElsewhere = ({ target }: Event) => isIn(target, button.current, bubble.current) || close();
    addEventListener("pointerdown", closeElsewhere, { signal, capture: true });
    addEventListener("scroll", closeElsewhere, { signal, capture: true });
    addEventListener("keydown", closeByKey, { signal, capture: true });
    return () => stop.abort();
  }, [isOpen]);

  return (
    <>
      <button
        ref={button}
        type="button"
        className={styles.explained}
        onClick={open}
        onPointerEnter={hover}
        onPointerLeave={hover}
        onFocus={({ target }) => target.matches(":focus-visible") && open()}
        onBlur={() => setOpen(false)}
      >
        {children}
        <span className={styles.spoken}>{text}</span>
      </button>
      {wasOpen && (
        <Tooltip
          open={isOpen}
          title={
            <span ref={measure} className={styles.text}>
              {text}
            </span>
          }
          placement="top"
          disableInteractive={!isLong}
          slotProps={{
            popper: {
              ref: bubble,
              "aria-hidden": true, // the button says it
              modifiers: [{ name: "preventOverflow", options: { padding: 8 } }],
              anchorEl: button.current,
              onPointerLeave: hover,
              onClick: (event) => event.stopPropagation(), // it isn't within the row that it explains
            },
          }}
        >
          <span hidden />
        </Tooltip>
      )}
    </>
  );
}

/** A mouse that leaves the window goes to the window itself, which is no node. */
const isIn = (target: EventTarget | null, ...elements: readonly (HTMLElement | null)[]) =>
  target instanceof Node && elements.some((element) => element?.contains(target));

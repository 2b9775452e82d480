import InfoIcon from "@mui/icons-material/InfoOutlined";
import Tooltip from "@mui/material/Tooltip";
import { type PointerEvent, type ReactNode, useEffect, useRef, useState } from "react";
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
  const timer = useRef(0);
  const [isOpen, setOpen] = useState(false);
  const [wasOpen, setWasOpen] = useState(false); // a tooltip around each would slow down a long list
  const open = () => {
    clearTimeout(timer.current); // or it would open again once it was closed
    setWasOpen(true);
    setOpen(true);
  };
  const hover = ({ pointerType, type }: PointerEvent) => {
    if (pointerType !== "mouse") return;
    clearTimeout(timer.current);
    if (type === "pointerenter") timer.current = window.setTimeout(open, hoverDelay);
    else setOpen(false);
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
    const closeElsewhere = ({ target }: Event) => button.current?.contains(target as Node) || close();
    addEventListener("pointerdown", closeElsewhere, { signal, capture: true });
    addEventListener("scroll", close, { signal, capture: true });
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
            <span className={styles.text} aria-hidden>
              {text}
            </span>
          }
          placement="top"
          slotProps={{ popper: { anchorEl: button.current } }}
        >
          <span hidden />
        </Tooltip>
      )}
    </>
  );
}

import { type ComponentProps, type SyntheticEvent, useLayoutEffect, useRef, useState } from "react";
import { LastUsed } from "./last_used.ts";

interface Props extends ComponentProps<"div"> {
  /** Only the top surface can be used; the others are out of reach for pointer, keyboard and screen reader. */
  active: boolean;
  /** The app itself has the focus wherever the browser put it; a layer takes it when it opens. */
  takesFocus?: boolean;
}

/** The app or a layer over it. The focus goes into the one that comes to the top, back to where it was before. */
export function Surface({ active, takesFocus = false, children, ...rest }: Props) {
  const box = useRef<HTMLDivElement>(null);
  const [lastUsed] = useState(() => new LastUsed());
  const isFirst = useRef(!takesFocus);

  /** React tells of an `autoFocus` too, which comes before the effects, and of menus that lie elsewhere. */
  const remember = ({ currentTarget, target }: SyntheticEvent) => {
    const used = (target as Element).closest<HTMLElement>(
      "a, button, input, textarea, [tabindex]:not([data-content])",
    );
    if (used && used !== currentTarget && currentTarget.contains(used)) lastUsed.remember(used);
  };

  const takeFocus = () => {
    const element = box.current!;
    const now = document.activeElement;
    if (now !== element && element.contains(now)) return; // an autoFocus was faster
    lastUsed.focus();
    if (element.contains(document.activeElement)) return;
    const content = element.querySelector<HTMLElement>("[data-content]"); // from there the keyboard scrolls it
    (content ?? element).focus({ preventScroll: true });
  };

  useLayoutEffect(() => lastUsed.follow(box.current!), [lastUsed]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the focus is taken once each time
  useLayoutEffect(() => {
    if (!active) return makeInert(box.current!);
    if (isFirst.current) {
      isFirst.current = false;
      return;
    }
    takeFocus();
    // The menu from which the layer was opened holds on to the focus until React has cleaned up after it.
    const again = requestAnimationFrame(takeFocus);
    return () => cancelAnimationFrame(again);
  }, [active]);

  return (
    // biome-ignore lint/a11y: it only watches what is used; Safari gives a tapped button no focus
    <div ref={box} tabIndex={-1} aria-hidden={!active} onFocus={remember} onClickCapture={remember} {...rest}>
      {children}
    </div>
  );
}

/** Everything in it is styled anew for that, so it waits until what came above is drawn. Returns how to undo it. */
function makeInert(element: HTMLElement): () => void {
  let drawn: ReturnType<typeof setTimeout> | undefined;
  const frame = requestAnimationFrame(() => {
    drawn = setTimeout(() => {
      element.inert = true;
    });
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(drawn);
    element.inert = false;
  };
}

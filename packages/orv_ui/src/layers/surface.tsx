import { type ComponentProps, useLayoutEffect, useRef } from "react";

interface Props extends ComponentProps<"div"> {
  /** Only the top surface can be used; the others are out of reach for pointer, keyboard and screen reader. */
  active: boolean;
  /** The app itself has the focus wherever the browser put it; a layer takes it when it opens. */
  takesFocus?: boolean;
}

/** The app or a layer over it. The focus goes into the one that comes to the top, back to where it was before. */
export function Surface({ active, takesFocus = false, children, ...rest }: Props) {
  const box = useRef<HTMLDivElement>(null);
  const focused = useRef<HTMLElement | null>(null);
  const isFirst = useRef(!takesFocus);

  useLayoutEffect(() => {
    const element = box.current!;
    const remember = ({ target }: Event) => {
      focused.current = (target as Element).closest<HTMLElement>("a, button, input, textarea, [tabindex]");
    };
    element.addEventListener("focusin", remember);
    element.addEventListener("click", remember, true); // Safari gives a tapped button no focus
    return () => {
      element.removeEventListener("focusin", remember);
      element.removeEventListener("click", remember, true);
    };
  }, []);

  useLayoutEffect(() => {
    if (!active) return;
    if (isFirst.current) {
      isFirst.current = false;
      return;
    }
    const element = box.current!;
    if (element.contains(document.activeElement)) return; // autoFocus was faster
    focused.current?.focus({ preventScroll: true });
    if (!element.contains(document.activeElement)) element.focus({ preventScroll: true });
  }, [active]);

  return (
    <div ref={box} tabIndex={-1} inert={!active} aria-hidden={!active} {...rest}>
      {children}
    </div>
  );
}

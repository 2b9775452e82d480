import { type RefObject, useEffect } from "react";
import { layers } from "./layers.ts";

/** As far as this, or as fast as this in pixels a millisecond, the sheet has to be dragged to be closed. */
const enough = { distance: 120, speed: 0.4 };

/** Lets a finger drag the sheet down to close it, wherever the finger isn't scrolling something. */
export function useDragDown(sheet: RefObject<HTMLElement | null>, isSheet: boolean): void {
  useEffect(() => {
    const element = sheet.current;
    if (!isSheet || !element) return;
    let start: Touch | undefined;
    let startTime = 0;
    let distance = 0;

    const begin = ({ touches, target, timeStamp }: TouchEvent) => {
      const isFree = touches.length === 1 && !isScrolled(target as Element, element);
      start = isFree ? touches[0] : undefined;
      startTime = timeStamp;
      distance = 0;
    };
    const move = (event: TouchEvent) => {
      if (!start) return;
      const { clientX, clientY } = event.touches[0]!;
      const down = clientY - start.clientY;
      // The first move decides whose gesture it is: the browser's, once it has begun to scroll.
      if (distance === 0 && down <= Math.abs(clientX - start.clientX)) {
        start = undefined;
        return;
      }
      event.preventDefault();
      distance = Math.max(1, down);
      element.style.transform = `translateY(${distance}px)`;
    };
    const end = ({ timeStamp }: TouchEvent) => {
      if (distance === 0) return;
      const isFar = distance > enough.distance || distance / (timeStamp - startTime) > enough.speed;
      start = undefined;
      distance = 0;
      if (!isFar || !layers.leaveTop()) element.style.transform = "";
    };

    const stop = new AbortController();
    const { signal } = stop;
    element.addEventListener("touchstart", begin, { signal, passive: true });
    element.addEventListener("touchmove", move, { signal, passive: false }); // React's own can't stop the scrolling
    element.addEventListener("touchend", end, { signal });
    element.addEventListener("touchcancel", end, { signal });
    return () => stop.abort();
  }, [sheet, isSheet]);
}

/** Whether something between the touched element and the sheet is scrolled down, so that a drag scrolls it up again. */
export function isScrolled(touched: Element, sheet: Element): boolean {
  for (let element: Element | null = touched; element; element = element.parentElement) {
    if (element.scrollTop > 0) return true;
    if (element === sheet) return false;
  }
  return true; // a menu that the sheet has opened elsewhere
}

import { type KeyboardEvent, type PointerEvent, type RefObject, useEffect, useRef } from "react";
import { drag } from "./drag.ts";

/** In milliseconds, until a press means that something is to be moved. */
const longPress = 400;
/** In pixels, by which a finger that lies still may move. */
const tremble = 8;

interface Grip {
  readonly onPointerDown: (event: PointerEvent) => void;
  readonly onKeyDown: (event: KeyboardEvent) => void;
}

/**
 * Lets the children of a list be moved: by a long press on their grip and a drag, or by Alt and an arrow key. Gives the
 * props of the grip of the child at a place.
 */
export function useReorder(
  list: RefObject<HTMLElement | null>,
  onMove: (from: number, to: number) => void,
): (place: number) => Grip {
  const isDragging = useRef(false);
  useEffect(() => {
    const stop = new AbortController();
    // A browser only lets a touch be kept from scrolling by somebody who has listened from its start.
    const keepStill = (event: TouchEvent) => isDragging.current && event.cancelable && event.preventDefault();
    list.current!.addEventListener("touchmove", keepStill, { passive: false, signal: stop.signal });
    return () => stop.abort();
  }, [list]);

  const press = (place: number, { clientX, clientY, button, isPrimary }: PointerEvent) => {
    if (button !== 0 || !isPrimary) return;
    const stop = new AbortController();
    const { signal } = stop;
    const timer = setTimeout(() => {
      stop.abort();
      if (!list.current) return; // the tab has gone meanwhile
      isDragging.current = true;
      addEventListener("pointerup", letGo, { once: true });
      addEventListener("pointercancel", letGo, { once: true });
      drag(list.current, place, clientY, (to) => onMove(place, to));
    }, longPress);
    const letGo = () => {
      isDragging.current = false;
      // What was dragged isn't tapped as well.
      const swallow = new AbortController();
      const { signal } = swallow;
      addEventListener("click", (event) => event.stopPropagation(), { capture: true, signal });
      setTimeout(() => swallow.abort());
    };
    const giveUp = () => {
      clearTimeout(timer);
      stop.abort();
    };
    const giveUpFarAway = (event: globalThis.PointerEvent) =>
      Math.hypot(event.clientX - clientX, event.clientY - clientY) > tremble && giveUp();
    addEventListener("pointermove", giveUpFarAway, { signal });
    addEventListener("pointerup", giveUp, { signal });
    addEventListener("pointercancel", giveUp, { signal });
  };

  return (place) => ({
    onPointerDown: (event) => press(place, event),
    onKeyDown: (event) => {
      const step = { ArrowUp: -1, ArrowDown: 1 }[event.key];
      const to = place + (step ?? 0);
      if (!event.altKey || !step || to < 0 || to >= list.current!.children.length) return;
      event.preventDefault();
      onMove(place, to);
    },
  });
}

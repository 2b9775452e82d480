import { scrollerOf } from "orv_ui";

interface Place {
  readonly top: number;
  readonly bottom: number;
}

/** How close to an edge of what scrolls the pointer scrolls it on, and by how much in a frame, in pixels. */
const edge = 64;
const step = 10;

/**
 * Where an item comes to lie that has been moved by `moved` pixels: behind each one whose middle its own edge has
 * passed.
 */
export function dropPlace(places: readonly Place[], from: number, moved: number): number {
  const { top, bottom } = places[from]!;
  const middle = (place: Place) => (place.top + place.bottom) / 2;
  const above = places.findIndex((place, i) => i < from && top + moved < middle(place));
  if (above >= 0) return above;
  const below = places.findLastIndex((place, i) => i > from && bottom + moved > middle(place));
  return Math.max(from, below);
}

/**
 * Lets a child of `list` follow the pointer, while the others make room, until it is let go. `onDrop` gets its new
 * place; nothing happens when the browser or the Escape key ends it.
 */
export function drag(list: HTMLElement, from: number, startY: number, onDrop: (to: number) => void): void {
  const items = [...list.children] as HTMLElement[];
  const item = items[from]!;
  const origin = list.getBoundingClientRect().top;
  const places = items.map((it) => {
    const { top, bottom } = it.getBoundingClientRect();
    return { top: top - origin, bottom: bottom - origin };
  });
  const gap = places.length > 1 ? places[1]!.top - places[0]!.bottom : 0;
  const room = places[from]!.bottom - places[from]!.top + gap;
  const furthest = {
    up: places[0]!.top - places[from]!.top,
    down: places.at(-1)!.bottom - places[from]!.bottom,
  };
  const scroller = scrollerOf(list);
  const stop = new AbortController();
  const { signal } = stop;
  let pointerY = startY;
  let to = from;

  const follow = () => {
    if (signal.aborted) return;
    const { top, bottom } = scroller.getBoundingClientRect();
    if (pointerY < top + edge) scroller.scrollTop -= step;
    if (pointerY > bottom - edge) scroller.scrollTop += step;
    // Past the ends of the list it would make the page longer, and that would scroll on without end.
    const pulled = pointerY - list.getBoundingClientRect().top - (startY - origin);
    const moved = Math.min(Math.max(pulled, furthest.up), furthest.down);
    to = dropPlace(places, from, moved);
    items.forEach((other, i) => {
      const makesRoom = i > from && i <= to ? -room : i < from && i >= to ? room : 0;
      other.style.translate = `0 ${i === from ? moved : makesRoom}px`;
    });
    requestAnimationFrame(follow);
  };
  const end = (isDropped: boolean) => {
    stop.abort();
    delete item.dataset.dragged;
    delete list.dataset.dragging;
    for (const each of items) each.style.translate = "";
    if (isDropped && to !== from) onDrop(to);
  };
  const prevent = (event: Event) => event.preventDefault();
  const options = { signal, capture: true };

  item.dataset.dragged = "";
  list.dataset.dragging = "";
  addEventListener("pointermove", ({ clientY }) => (pointerY = clientY), options);
  addEventListener("pointerup", () => end(true), options);
  addEventListener("pointercancel", () => end(false), options);
  addEventListener("contextmenu", prevent, options);
  addEventListener(
    "keydown",
    (event) => {
      if (event.key !== "Escape") return;
      event.preventDefault(); // it doesn't do anything else as well
      end(false);
    },
    options,
  );
  follow();
}

import { type ReactElement, useLayoutEffect, useRef, useState } from "react";
import { Virtualizer } from "virtua";
import { useLowWindow } from "../layout/low_window.ts";
import { offsetIn, scrollerOf } from "../layout/scroller_of.ts";
import { resizedWhileTelling, watchSizes } from "../layout/watch_sizes.ts";

interface Props<T> {
  items: readonly T[];
  /** Draws one row; its key belongs on the element. */
  children: (item: T, index: number) => ReactElement;
  /** About how high a row is, in pixels: for high ones, of which too many would be drawn at first. */
  rowHeight?: number | undefined;
}

/** Of a row, until it is drawn: so the first drawing of several lists leaves out those below the view. */
const roughHeight = 60;

/** Rows of which only those near the view are drawn, in whatever scrolls around them. */
export function OrvLongList<T>({ items, children, rowHeight = roughHeight }: Props<T>) {
  const place = useRef<HTMLDivElement>(null);
  const scroller = useRef<HTMLElement>(null);
  const [start, setStart] = useState<number>();
  const isLow = useLowWindow();
  const ends = items.length > 0 ? [0, items.length - 1] : []; // the Tab key enters the list there, wherever it is scrolled

  // biome-ignore lint/correctness/useExhaustiveDependencies: something else scrolls in a low window
  useLayoutEffect(() => {
    const around = scrollerOf(place.current!);
    scroller.current = around;
    const measure = () => setStart(offsetIn(around, place.current!));
    measure();
    return watchSizes(around.children, measure); // something above the list may have grown
  }, [isLow]);

  return (
    <div ref={place} style={start === undefined ? { height: items.length * rowHeight } : undefined}>
      {start !== undefined && (
        <Virtualizer
          key={`${isLow}`}
          data={items}
          scrollRef={scroller}
          startMargin={start}
          keepMounted={ends}
          onResize={() => resizedWhileTelling(place.current!)}
          // Without it, nothing beyond the view is drawn at first, and the scroller's room at the end counts as beyond.
          itemSize={rowHeight}
        >
          {children}
        </Virtualizer>
      )}
    </div>
  );
}

import { type CSSProperties, Fragment, type ReactNode, useEffect, useRef, useState } from "react";
import { offsetIn, scrollerOf } from "../layout/scroller_of.ts";
import { watchSizes } from "../layout/watch_sizes.ts";
import { glideTo } from "./glide_to.ts";
import { type HeaderPlace, headerPlaces } from "./header_places.ts";
import styles from "./orv_sticky_section_list.module.css";

export interface OrvStickySection<K> {
  /** No two sections of a list have the same. */
  readonly key: K;
  /** For many rows an `OrvLongList`. */
  readonly body: ReactNode;
}

export interface OrvStickyHeader<K> {
  readonly key: K;
  /** Rows lie under the header. */
  readonly overlapsContent: boolean;
  /** Room to leave free at the header's end. */
  readonly trailingInset: number;
  /** Brings the section to the top. */
  readonly onTap: () => void;
}

interface Props<K> {
  sections: readonly OrvStickySection<K>[];
  /** Must fill `headerHeight`, a CSS length. */
  renderHeader: (header: OrvStickyHeader<K>) => ReactNode;
  headerHeight: string;
  /** Empty space after the last section. */
  bottomPadding?: number;
  /** What the headers at the bottom edge leave free, for a floating button. */
  trailingInset?: number;
}

/**
 * A scrolling list whose section headers are always in sight: those above at the top edge, those below at
 * the bottom edge. A tap on a header goes to its section.
 */
export function OrvStickySectionList<K extends string | number | undefined>(props: Props<K>) {
  const { sections, renderHeader, headerHeight, bottomPadding = 0, trailingInset = 0 } = props;
  const list = useRef<HTMLDivElement>(null);
  const measured = useRef<Measures>({ height: 0, starts: [] });
  const [places, setPlaces] = useState<readonly HeaderPlace[]>([]);

  /**
   * Of a list that has just been hidden, React knows the element no more, and the browser still tells how it scrolls.
   */
  const update = ({ scrollTop: top, clientHeight }: HTMLElement) => {
    const { height, starts } = measured.current;
    const fresh = headerPlaces(starts, height, { top, height: clientHeight });
    setPlaces((old) => (old.join() === fresh.join() ? old : fresh));
  };
  // Measured when a section has changed its size and the browser has laid it out, not wherever something is drawn.
  const keys = sections.map(({ key }) => key).join("\n");
  // biome-ignore lint/correctness/useExhaustiveDependencies: other sections have other bodies to follow
  useEffect(() => {
    const box = list.current!;
    return watchSizes([box, ...bodies(box)], () => {
      measured.current = measure(box);
      update(box);
    });
  }, [keys]);

  return (
    <div
      ref={list}
      className={styles.list}
      onScroll={({ currentTarget }) => update(currentTarget)}
      style={{ "--header": headerHeight } as CSSProperties}
    >
      <div style={{ paddingBottom: bottomPadding }}>
        {sections.map(({ key, body }, i) => {
          const above = i;
          const below = sections.length - 1 - i;
          return (
            <Fragment key={key ?? ""}>
              <div
                className={styles.header}
                data-place={places[i]}
                style={{ "--above": above, "--below": below } as CSSProperties}
              >
                {renderHeader({
                  key,
                  overlapsContent: places[i] === "top",
                  trailingInset: places[i] === "bottom" ? trailingInset : 0,
                  onTap: () => scrollToSection(list.current!, i),
                })}
              </div>
              <div
                className={styles.body}
                style={{ "--above": above + 1, "--below": below } as CSSProperties}
              >
                {body}
              </div>
            </Fragment>
          );
        })}
      </div>
    </div>
  );
}

const bodies = (list: HTMLElement) => [
  ...list.querySelectorAll<HTMLElement>(`:scope > div > .${styles.body}`),
];

interface Measures {
  /** Of one header. */
  readonly height: number;
  /** The headers' own places. */
  readonly starts: readonly number[];
}

/** A header that is kept at an edge no longer tells where its section starts; the body below it does. */
function measure(list: HTMLElement): Measures {
  const height = list.querySelector<HTMLElement>(`.${styles.header}`)?.offsetHeight ?? 0;
  return { height, starts: bodies(list).map((body) => body.offsetTop - height) };
}

function scrollToSection(list: HTMLElement, index: number) {
  const scroller = scrollerOf(list);
  const above = scroller === list ? index : 0; // the headers that stay in sight
  glideTo(scroller, () => {
    const { height, starts } = measure(list);
    return offsetIn(scroller, list.firstElementChild as HTMLElement) + (starts[index] ?? 0) - above * height;
  });
}

import { OrvLongList, OrvStickySectionList } from "orv_ui";
import { groupDigits } from "platform";
import type { ReactElement, ReactNode } from "react";
import styles from "./sticky_section_list.module.css";

interface Heading {
  /** Before the title: a small dot or icon in the section's colour. */
  readonly leading: ReactNode;
  readonly title: string;
  readonly count: number;
}

export interface StickySection<K> extends Heading {
  /** No two sections of a list have the same. */
  readonly key: K;
  /** Only those near the view are drawn. */
  readonly rows: readonly ReactElement[];
  /** About how high one of its rows is, in pixels, where the sections differ. */
  readonly rowHeight?: number;
}

interface ListProps<K> {
  sections: readonly StickySection<K>[];
  /** Empty space after the last section. */
  bottomPadding: number;
  /** What the headings at the bottom edge leave free at their end, for a floating button. */
  trailingInset: number;
  /** About how high a row is, in pixels, when it is much more than a line. */
  rowHeight?: number;
  /** The key of a row to bring into view, such as one that was just added. */
  reveal?: string | undefined;
}

/** The list of a tab: its headings stay in sight, and a tap on one goes to its section. */
export function StickySectionList<K extends string | undefined>({
  sections,
  rowHeight,
  reveal,
  ...list
}: ListProps<K>) {
  const byKey = new Map(sections.map((section) => [section.key, section]));
  return (
    <OrvStickySectionList
      {...list}
      headerHeight="calc(0.875rem + 18px)"
      sections={sections.map(({ key, rows, rowHeight: ownHeight = rowHeight }) => ({
        key,
        body: (
          <OrvLongList
            items={rows}
            rowHeight={ownHeight}
            reveal={{ key: reveal, at: rows.findIndex((row) => row.key === reveal) }}
          >
            {(row) => row}
          </OrvLongList>
        ),
      }))}
      renderHeader={({ key, onTap, overlapsContent, trailingInset }) => {
        const { leading, title, count } = byKey.get(key)!;
        return (
          <h2 className={styles.heading} data-over={overlapsContent || undefined}>
            <button type="button" onClick={onTap} style={{ paddingRight: trailingInset + 16 }}>
              <HeadingParts leading={leading} title={title} count={count} />
            </button>
          </h2>
        );
      }}
    />
  );
}

/** A heading of the same look that stays where it is. */
export function StaticSectionHeading(heading: Heading) {
  return (
    <h2 className={styles.heading}>
      <div>
        <HeadingParts {...heading} />
      </div>
    </h2>
  );
}

function HeadingParts({ leading, title, count }: Heading) {
  return (
    <>
      {leading}
      <span className={styles.title}>{title}</span>
      <span className={styles.count}>{groupDigits(`${count}`)}</span>
    </>
  );
}

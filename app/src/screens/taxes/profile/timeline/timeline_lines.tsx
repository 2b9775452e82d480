import { Fragment, useId } from "react";
import { laneColor } from "./lane_colors.ts";
import styles from "./timeline_chart.module.css";
import { linkHeight, type TimelineLayout } from "./timeline_layout.ts";

const colorOf = ({ lane }: TimelineLayout["lanes"][number]) => laneColor(lane.kind, lane.index);
/** How far a lane that goes on reaches below the year. */
const tail = 26;

/** What lies behind the dots and labels of a year: its months, the lanes, and the curves between them. */
export function TimelineLines({ layout }: { layout: TimelineLayout }) {
  const id = useId();
  const { top, bottom, monthHeight, lineX, labelX, height, dots, lanes, links } = layout;
  const lastX = labelX - 12;
  return (
    <svg className={styles.lines} aria-hidden>
      {Array.from({ length: 13 }, (_, i) => top + i * monthHeight).map((y) => (
        <line
          key={y}
          className={y === top || y === bottom ? styles.yearLine : styles.monthLine}
          x1={lineX}
          x2="100%"
          y1={y}
          y2={y}
        />
      ))}
      {lanes.map((it) => (
        <g key={it.lane.key} className={styles.lane} stroke={colorOf(it)}>
          {it.carriedFrom !== undefined && (
            <path className={styles.beyond} d={`M${it.x} ${it.carriedFrom}V${top}`} />
          )}
          {it.to > it.from && <path d={`M${it.x} ${it.from}V${it.to}`} />}
          {it.goesOn && (
            <path className={styles.beyond} d={`M${it.x} ${bottom}V${Math.min(height, bottom + tail)}`} />
          )}
        </g>
      ))}
      {links.map(({ from, to, y }, i) => {
        const [begin, middle] = [y - linkHeight, y - linkHeight / 2];
        return (
          <Fragment key={`${from.lane.key} ${to.lane.key}`}>
            <linearGradient
              id={`${id}${i}`}
              gradientUnits="userSpaceOnUse"
              x1={from.x}
              y1={begin}
              x2={to.x}
              y2={y}
            >
              <stop stopColor={colorOf(from)} />
              <stop offset="1" stopColor={colorOf(to)} />
            </linearGradient>
            <path
              className={styles.lane}
              stroke={`url(#${id}${i})`}
              d={`M${from.x} ${begin}C${from.x} ${middle} ${to.x} ${middle} ${to.x} ${y}`}
            />
          </Fragment>
        );
      })}
      {dots.map(({ id, x, y, labelTop, labelHeight, lane }) => (
        <path
          key={id}
          className={styles.leader}
          stroke={laneColor(lane.kind, lane.index)}
          d={`M${x} ${y}H${lastX}L${labelX} ${labelTop + labelHeight / 2}`}
        />
      ))}
    </svg>
  );
}

import { OrvFitText } from "orv_ui";
import { type CSSProperties, type ReactNode, useState } from "react";
import { isDrawn } from "./bar_layout.ts";
import { type BarBand, BarTrack } from "./bar_track.tsx";
import styles from "./wallet_bar.module.css";

interface Props {
  /** Without one, the label stands below the value. */
  title?: string;
  /** What all bands come to, and what that is called. */
  value: string;
  label: string;
  /** Of the value. */
  color?: string;
  bands: readonly BarBand[];
  /** A line parts the first so many bands from the others. */
  dividerAfter?: number;
}

/** Bars one below the other; their values share a column. Each `WalletBar` stands in one, also when it is alone. */
export function WalletBars({ children }: { children: ReactNode }) {
  return <div className={styles.bars}>{children}</div>;
}

/** How a total is made up. A tap on a band shows that band's own figure, another tap the total again. */
export function WalletBar({ title, value, label, color, bands, dividerAfter }: Props) {
  const [selected, setSelected] = useState<string>();
  const drawn = bands.filter((band) => isDrawn(band.value));
  const band = drawn.find(({ key }) => key === selected);
  const toggle = (key: string) => setSelected(key === selected ? undefined : key);
  const caption = <span className={styles.caption}>{band?.label ?? label}</span>;
  return (
    <div className={styles.bar}>
      {title && (
        <header>
          <h2>{title}</h2>
          {caption}
        </header>
      )}
      <BarTrack bands={bands} selected={band?.key} dividerAfter={dividerAfter} onTap={toggle} />
      <div className={styles.figure}>
        <span style={{ color: band?.color ?? color }}>
          <OrvFitText text={band?.detail ?? value} className={styles.value} />
        </span>
        {!title && caption}
        {/* The column is wide enough for each of them from the beginning. */}
        <span className={styles.others} aria-hidden>
          {[value, ...drawn.map(({ detail }) => detail)].join("\n")}
        </span>
      </div>
      {drawn.length > 0 && (
        <ul>
          {drawn.map(({ key, label, color, detail }) => (
            <li key={key}>
              <button
                type="button"
                aria-label={`${label}: ${detail}`}
                aria-pressed={key === band?.key}
                data-quiet={(band && key !== band.key) || undefined}
                style={{ "--band": color } as CSSProperties}
                onClick={() => toggle(key)}
              >
                {label}
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  );
}

import styles from "./rewards_bar.module.css";

interface Props {
  /** Dollars. */
  earned: number;
  missed?: number;
  /** What a full bar stands for, if above 0. */
  most: number;
}

/** What was earned, and after it what was missed. The figures stand beside it. */
export const RewardsBar = ({ earned, missed = 0, most }: Props) => (
  <span className={styles.bar}>
    {[earned, missed].map((dollars, i) => (
      // biome-ignore lint/suspicious/noArrayIndexKey: each place has its own meaning
      <span key={i} style={{ width: most > 0 ? `${(Math.max(dollars, 0) / most) * 100}%` : 0 }} />
    ))}
  </span>
);

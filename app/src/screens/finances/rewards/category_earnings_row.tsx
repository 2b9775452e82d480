import { OrvRow } from "orv_ui";
import type { CategoryEarnings, MonarchRewards } from "../../../insights/index.ts";
import styles from "./category_earnings_row.module.css";
import { aboutDollars, adviceText, isWorthATalk, spentText, wholeDollars } from "./reward_words.ts";

interface Props {
  earnings: CategoryEarnings;
  rewards: MonarchRewards;
}

/** What one kind of spending earned, and which card to use for it. */
export function CategoryEarningsRow({ earnings, rewards }: Props) {
  const { category = "Everything else", earned, missed } = earnings;
  const advice = adviceText(earnings, rewards);
  return (
    <OrvRow
      title={category}
      detail={
        <>
          {spentText(earnings, rewards)}
          {advice && <div className={styles.advice}>{advice}</div>}
        </>
      }
      amount={aboutDollars(earned)}
      amountNote={
        isWorthATalk(missed) && <span className={styles.missed}>{`+${wholeDollars(missed)} missed`}</span>
      }
    />
  );
}

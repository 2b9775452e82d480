import OpenIcon from "@mui/icons-material/ChevronRight";
import { plural } from "platform";
import { federalYear } from "../../../tax/person/index.ts";
import type { TaxPageProps } from "../tax_page_props.ts";
import styles from "./balance_bar.module.css";
import { balancesOf } from "./balances.ts";
import { exactDollars } from "./exact_dollars.ts";
import { leftOutOf } from "./left_out.ts";
import { showReturn } from "./return_page.tsx";

/** What the year comes to by now, with what makes it uncertain. A tap tells why. */
export function BalanceBar({ person, year }: TaxPageProps) {
  const { warnings, agi, payments } = federalYear(person, year).federal;
  if (agi === 0 && payments === 0) return null;
  const leftOut = leftOutOf(person, year).length;
  const notes = [...warnings, ...(leftOut > 0 ? [`${plural(leftOut, "thing")} not counted`] : [])];
  return (
    <button type="button" className={styles.bar} onClick={() => showReturn(year)}>
      <span className={styles.balances}>
        {balancesOf(person, year).map(({ label, amount, isOwed }) => (
          <span key={label} data-owed={isOwed || undefined}>
            {label} <b>{exactDollars(amount)}</b>
          </span>
        ))}
      </span>
      <OpenIcon />
      {notes.length > 0 && <small>{notes.join(" · ")}</small>}
    </button>
  );
}

import type { OpenGuess } from "../../../tax/person/index.ts";
import { TextLink } from "../parts/text_link.tsx";
import { useFirst } from "../parts/use_first.ts";
import { askAbout, effectAfter } from "./guess_matters.ts";
import styles from "./open_list.module.css";

/** So many stand there by themselves, to leave room for what is below. */
const few = 4;

interface Props {
  open: readonly OpenGuess[];
  year: number;
}

/** What a year's result still hangs on; a tap asks it. */
export function OpenList({ open, year }: Props) {
  const { shown, more, showAll } = useFirst(open, few);
  return (
    <ul className={styles.list}>
      {shown.map((it) => (
        <li key={it.key}>
          <button type="button" onClick={() => askAbout(it, year)}>
            {it.text}
            <span>{effectAfter(it)}</span>
          </button>
        </li>
      ))}
      {more > 0 && (
        <li>
          <TextLink onTap={showAll}>{more} more</TextLink>
        </li>
      )}
    </ul>
  );
}

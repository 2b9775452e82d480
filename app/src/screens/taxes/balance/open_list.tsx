import type { OpenGuess } from "../../../tax/person/index.ts";
import { TextLink } from "../parts/text_link.tsx";
import { useFirst } from "../parts/use_first.ts";
import { askAbout, effectAfter } from "./guess_matters.ts";
import styles from "./open_list.module.css";

/** So many stand there by themselves, to leave room for what is below. */
const few = 3;

interface Props {
  open: readonly OpenGuess[];
  year: number;
}

/** What a year's result still hangs on: what is yet to come, and what a tap asks. */
export function OpenList({ open, year }: Props) {
  const awaited = open.filter(({ isAwaited }) => isAwaited);
  const { shown, more, showAll } = useFirst(
    open.filter(({ isAwaited }) => !isAwaited),
    few,
  );
  return (
    <>
      {awaited.length > 0 && (
        <p className={styles.awaited}>
          Still missing
          {awaited.map((it) => (
            <TextLink key={it.key} onTap={() => askAbout(it, year)}>
              {it.text}
            </TextLink>
          ))}
        </p>
      )}
      {shown.length > 0 && (
        <ul className={styles.list}>
          {shown.map((it) => (
            <li key={it.key}>
              <button type="button" className={styles.question} onClick={() => askAbout(it, year)}>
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
      )}
    </>
  );
}

import type { TaxSection } from "../tax_sections.ts";

/** Where something is entered: a page of the tab, and on it the cards that are `about` it. */
export interface TaxPlace {
  readonly section: TaxSection;
  readonly about: string;
  /** The row, where it isn't the first open one: "1099-DIV". */
  readonly tag?: string;
}

/** Brings the row that is meant into view, or else its card, and gives it the focus. */
export function showPlace(page: HTMLElement, { about, tag }: TaxPlace): void {
  const cards = [...page.querySelectorAll<HTMLElement>(`[data-about="${CSS.escape(about)}"]`)];
  const buttonIn = (row: string) =>
    cards.map((card) => card.querySelector<HTMLElement>(`${row} button`)).find((button) => button !== null);
  const row = tag ? `[data-tag="${tag}"]` : ":is([data-mark=open], [data-open])";
  const target = buttonIn(row) ?? cards[0]?.querySelector("li button:not([aria-expanded])") ?? cards[0];
  target?.focus({ preventScroll: true });
  target?.scrollIntoView({ block: "center" });
}

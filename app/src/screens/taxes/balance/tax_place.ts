import type { TaxSection } from "../tax_sections.ts";

/** Where something is entered: a page of the tab, and on it the cards that are `about` it. */
export interface TaxPlace {
  readonly section: TaxSection;
  readonly about: string;
}

/** Brings the first open row about something into view, or else its card, and gives it the focus. */
export function showPlace(page: HTMLElement, { about }: TaxPlace): void {
  const cards = [...page.querySelectorAll(`[data-about="${CSS.escape(about)}"]`)];
  const buttons = cards.flatMap((card) => [...card.querySelectorAll<HTMLElement>("[data-mark=open] button")]);
  const target = buttons[0] ?? cards[0]?.querySelector<HTMLElement>("button:not([aria-expanded])");
  target?.focus({ preventScroll: true });
  target?.scrollIntoView({ block: "center" });
}

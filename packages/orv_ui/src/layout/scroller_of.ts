/** What scrolls when the element is scrolled: itself, or something around it. */
export function scrollerOf(element: HTMLElement): HTMLElement {
  for (let around: HTMLElement | null = element; around; around = around.parentElement) {
    if (/auto|scroll/.test(getComputedStyle(around).overflowY)) return around;
  }
  return document.documentElement;
}

/** How far below the beginning of the scroller's content the element begins. */
export const offsetIn = (scroller: HTMLElement, element: HTMLElement): number =>
  Math.round(element.getBoundingClientRect().top - scroller.getBoundingClientRect().top + scroller.scrollTop);

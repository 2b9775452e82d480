const buttons = "a[href], button:enabled, [tabindex='0']";

/**
 * What the user used last within an element. It gets the focus back that it loses while it can't be used, as a button
 * that saves. Once it is taken away, as by "Dismiss", the button that comes next takes its place.
 */
export class LastUsed {
  #element: HTMLElement | undefined;
  /** Around it. The browser moves the place along, and it stays when the element has gone. */
  readonly #place = new Range();

  remember(element: HTMLElement): void {
    this.#element = element;
    this.#place.selectNode(element);
  }

  focus(): void {
    this.#element?.focus({ preventScroll: true });
  }

  /** Returns how to stop. */
  follow(surface: HTMLElement): () => void {
    const observer = new MutationObserver((changes) => {
      if (!this.#element) return;
      if (!this.#element.isConnected) {
        const next = this.#nextIn(surface);
        if (next) this.remember(next);
        else this.#element = undefined;
      } else if (!changes.some(({ type, target }) => type === "attributes" && target === this.#element))
        return;
      if (document.activeElement === document.body) this.focus();
    });
    observer.observe(surface, { childList: true, subtree: true, attributeFilter: ["disabled"] });
    return () => observer.disconnect();
  }

  /** At the end it is the last one. */
  #nextIn(surface: HTMLElement): HTMLElement | undefined {
    const all = [...surface.querySelectorAll<HTMLElement>(buttons)];
    const shown = all.filter((button) => button.getClientRects().length > 0);
    return shown.find((button) => this.#place.comparePoint(button, 0) > 0) ?? shown.at(-1);
  }
}

const buttons = "a[href], button:enabled, [tabindex='0']";

/** What the user used last within an element. Once it is taken away, as by "Dismiss", it is the button that comes next. */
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
    const observer = new MutationObserver(() => {
      if (!this.#element || this.#element.isConnected) return;
      this.#element = undefined;
      const next = this.#nextIn(surface);
      if (!next) return;
      this.remember(next);
      if (document.activeElement === document.body) this.focus();
    });
    observer.observe(surface, { childList: true, subtree: true });
    return () => observer.disconnect();
  }

  /** At the end it is the last one. */
  #nextIn(surface: HTMLElement): HTMLElement | undefined {
    const all = [...surface.querySelectorAll<HTMLElement>(buttons)];
    const shown = all.filter((button) => button.getClientRects().length > 0);
    return shown.find((button) => this.#place.comparePoint(button, 0) > 0) ?? shown.at(-1);
  }
}

/** How often something may be done within a span of time. */
export class RateLimit {
  readonly #times: number;
  readonly #span: number;
  #taken: readonly number[] = [];

  /** The span is in milliseconds. */
  constructor(times: number, span: number) {
    this.#times = times;
    this.#span = span;
  }

  /** Whether it may be done once more now; if so, that counts. */
  take(): boolean {
    const now = performance.now();
    this.#taken = this.#taken.filter((moment) => now - moment < this.#span);
    if (this.#taken.length >= this.#times) return false;
    this.#taken = [...this.#taken, now];
    return true;
  }

  /** The last one doesn't count. */
  giveBack(): void {
    this.#taken = this.#taken.slice(0, -1);
  }
}

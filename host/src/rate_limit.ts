interface Limits {
  /** How often one visitor may do it within the span. */
  readonly each: number;
  /** How often all of them may. */
  readonly all: number;
  /** In milliseconds. */
  readonly span: number;
}

interface Taken {
  readonly visitor: string;
  readonly moment: number;
}

/** How often something may be done within a span of time, so that nobody uses up what is there for others. */
export class RateLimit {
  readonly #limits: Limits;
  #taken: readonly Taken[] = [];

  constructor(limits: Limits) {
    this.#limits = limits;
  }

  /** Whether the visitor may do it once more now; if so, that counts. */
  take(visitor: string): boolean {
    const { each, all, span } = this.#limits;
    const now = performance.now();
    this.#taken = this.#taken.filter(({ moment }) => now - moment < span);
    const own = this.#taken.filter((taken) => taken.visitor === visitor);
    if (own.length >= each || this.#taken.length >= all) return false;
    this.#taken = [...this.#taken, { visitor, moment: now }];
    return true;
  }

  /** The visitor's last one doesn't count. */
  giveBack(visitor: string): void {
    const last = this.#taken.findLastIndex((taken) => taken.visitor === visitor);
    this.#taken = this.#taken.filter((_, i) => i !== last);
  }
}

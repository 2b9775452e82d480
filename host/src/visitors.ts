import type { FastifyRequest } from "fastify";

/** Tells visitors apart, so that none of them takes what is there for all. */
export class Visitors {
  readonly #proxyName: string | undefined;
  #hasTold = false;

  constructor(proxyName: string | undefined) {
    this.#proxyName = proxyName;
  }

  /**
   * Whom a request is from. A proxy in front of the host names it last, after whatever the visitor claims; nobody can tell
   * where it doesn't.
   */
  of({ headers, ip, hostname, log }: FastifyRequest): string | undefined {
    const named = this.#proxyName ? `${headers["x-forwarded-for"] ?? ""}`.split(",").at(-1)!.trim() : "";
    if (named || hostname !== this.#proxyName) return networkOf(named || ip);
    if (!this.#hasTold)
      log.error("The proxy names no visitors in X-Forwarded-For, so one of them can keep out the others.");
    this.#hasTold = true;
    return undefined;
  }
}

/** Whoever has an IPv6 address has any number of them: all that begin with the same four groups. */
export const networkOf = (address: string): string =>
  address
    .replace(/^::ffff:/i, "") // an IPv4 address in the form of the other ones
    .replace(/::.*/, "")
    .split(":", 4)
    .join(":");

/** How many things go on at once, in all and for each visitor who is known. */
export class AtOnce {
  readonly #limits: { readonly all: number; readonly each: number };
  readonly #running = new Map<string | undefined, number>();
  #all = 0;

  constructor(limits: { readonly all: number; readonly each: number }) {
    this.#limits = limits;
  }

  /** Gives what to call at its end; nothing when there is no room. */
  begin(visitor: string | undefined): (() => void) | undefined {
    const own = this.#running.get(visitor) ?? 0;
    if (this.#all >= this.#limits.all || (visitor !== undefined && own >= this.#limits.each))
      return undefined;
    this.#count(visitor, 1);
    return () => this.#count(visitor, -1);
  }

  #count(visitor: string | undefined, change: 1 | -1): void {
    this.#all += change;
    const own = (this.#running.get(visitor) ?? 0) + change;
    if (own > 0) this.#running.set(visitor, own);
    else this.#running.delete(visitor);
  }
}

import type { FastifyRequest } from "fastify";

/**
 * Whom a request is from. A proxy in front of the host names it last, after whatever the visitor claims; nobody can tell
 * where it doesn't.
 */
export function visitorOf(
  { headers, ip, hostname }: FastifyRequest,
  proxyName: string | undefined,
): string | undefined {
  if (hostname !== proxyName) return networkOf(ip);
  const named = `${headers["x-forwarded-for"] ?? ""}`.split(",").at(-1)!.trim();
  return named === "" ? undefined : networkOf(named);
}

/** Whoever has an IPv6 address has any number of them: all that begin with the same four groups. */
export const networkOf = (address: string): string =>
  address
    .replace(/^::ffff:/i, "") // an IPv4 address in the form of the other ones
    .replace(/::.*/, "")
    .split(":", 4)
    .join(":");

interface Limit {
  readonly all: number;
  /** For each visitor who is known. */
  readonly each: number;
  /** In seconds: after so long it counts no more, though nobody has ended it. */
  readonly time?: number;
}

/** How many things go on at once, in all and for each visitor. */
export class AtOnce {
  readonly #limit: Limit;
  readonly #running = new Map<string | undefined, number>();
  #all = 0;

  constructor(limit: Limit) {
    this.#limit = limit;
  }

  /** Gives what to call at its end; nothing when there is no room. */
  begin(visitor: string | undefined): (() => void) | undefined {
    const { all, each, time } = this.#limit;
    const own = this.#running.get(visitor) ?? 0;
    if (this.#all >= all || (visitor !== undefined && own >= each)) return undefined;
    this.#count(visitor, 1);
    let isOn = true;
    const end = () => {
      if (isOn) this.#count(visitor, -1);
      isOn = false;
    };
    if (time) setTimeout(end, time * 1000).unref();
    return end;
  }

  #count(visitor: string | undefined, change: 1 | -1): void {
    this.#all += change;
    const own = (this.#running.get(visitor) ?? 0) + change;
    if (own > 0) this.#running.set(visitor, own);
    else this.#running.delete(visitor);
  }
}

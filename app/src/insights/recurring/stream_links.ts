import { falling, groupBy, sorted } from "platform";
import { mayBeOne, type Subscription } from "../../models/index.ts";
import { isOlderId, type MonarchStream } from "../../monarch/index.ts";
import type { ChargeIndex } from "./charge_index.ts";
import { namesMatch } from "./names_match.ts";
import { isPriceOf, nearestStream } from "./nearest_stream.ts";

type Streams = readonly MonarchStream[];

interface Found {
  /** Whose charges are to be looked through. */
  readonly merchant: string;
  /** One for each id that the merchant has had, the latest last. */
  readonly streams: Streams;
}

const none: ReadonlySet<MonarchStream> = new Set();

/**
 * Which of the charges that recur each subscription is. It is linked by merchant, as long as that charges for nothing
 * else; at an app store by the stream, too. Monarch's ids change: then price and name tell.
 */
export class StreamLinks {
  readonly #charges: ChargeIndex;
  readonly #running: Streams;
  readonly #runningBy: ReadonlyMap<string, Streams>;
  readonly #byKey: ReadonlyMap<string, Streams>;
  readonly #byId: ReadonlyMap<string, MonarchStream>;

  constructor(streams: Streams, charges: ChargeIndex) {
    this.#charges = charges;
    this.#running = streams.filter(({ amount, isActive }) => amount < 0 && isActive !== false);
    this.#runningBy = groupBy(this.#running, (stream) => stream.key);
    this.#byKey = groupBy(streams, (stream) => stream.key);
    this.#byId = new Map(streams.map((stream) => [stream.id, stream]));
  }

  /** What a merchant charges again and again, apart from the stream. */
  othersAt(merchant: string, stream: MonarchStream | undefined): Streams {
    return (this.#runningBy.get(merchant) ?? []).filter((other) => other !== stream);
  }

  /** What a subscription's link stands for. Of several streams it is the one that is most like it, and not taken. */
  find(key: string, subscription: Subscription | undefined, taken = none): Found {
    const { id, merchant } = readStreamKey(key);
    const isOpen = (stream: MonarchStream) => !taken.has(stream);
    const linked = id === undefined ? undefined : this.#byId.get(id);
    if (linked) return { merchant: linked.key, streams: [linked] };
    if (this.#byKey.has(merchant) || this.#charges.has(merchant)) {
      const isIts = (stream: MonarchStream) =>
        isOpen(stream) &&
        (id === undefined || (subscription !== undefined && isPriceOf(stream, subscription)));
      const streams = this.#charges
        .idsOf(merchant)
        .map((each) => nearestStream((this.#byKey.get(each) ?? []).filter(isIts), subscription));
      return { merchant, streams: streams.filter((stream) => stream !== undefined) };
    }
    const heir = subscription && this.#heirOf(subscription);
    return { merchant: heir?.key ?? merchant, streams: heir ? [heir] : [] };
  }

  /** The only stream that may be the subscription, whose merchant is there no longer. */
  #heirOf(subscription: Subscription): MonarchStream | undefined {
    const [heir, ...others] = this.#running.filter((stream) =>
      mayBeOne({
        name: namesMatch(stream.name, subscription.name),
        balance: isPriceOf(stream, subscription),
        isLost: true,
      }),
    );
    return others.length === 0 ? heir : undefined;
  }

  /** All that subscriptions stand for. Who is linked with one of a merchant's leaves the others. */
  taken(subscriptions: readonly Subscription[]): ReadonlySet<MonarchStream> {
    const taken = new Set<MonarchStream>();
    const byStreamFirst = sorted(
      subscriptions,
      falling(({ monarchMerchantId: key }) => key !== undefined && readStreamKey(key).id !== undefined),
    );
    for (const subscription of byStreamFirst) {
      const { monarchMerchantId: key } = subscription;
      const streams = key === undefined ? [] : this.find(key, subscription, taken).streams;
      for (const stream of streams) taken.add(stream);
    }
    return taken;
  }

  /** What a subscription keeps to be linked with the stream. */
  keyFor(stream: MonarchStream, subscriptions: readonly Subscription[]): string {
    const { id, key } = stream;
    const isFirst = this.othersAt(key, stream).every((other) => isOlderId(id, other.id));
    const isTaken = subscriptions.some(
      (it) => it.monarchMerchantId === key && !this.find(key, it).streams.includes(stream),
    );
    return isFirst && !isTaken ? key : keyOfStream(stream);
  }
}

/** What tells a stream from all others of its merchant. */
export const keyOfStream = ({ id, key, merchantId }: MonarchStream): string =>
  merchantId === undefined ? key : `stream:${id}@${merchantId}`;

/** A link is a merchant's id, or that of a stream: "stream:12", and "stream:12@34" where the merchant has more. */
function readStreamKey(key: string): { readonly id?: string | undefined; readonly merchant: string } {
  const [, id, merchant = key] = /^stream:([^@]*)(?:@(.*))?$/.exec(key) ?? [];
  return { id, merchant };
}

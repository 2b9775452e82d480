import { ChangeNotifier, preferences, roundHalfAway } from "platform";
import { asList, asText } from "../../models/index.ts";

type PreferenceKey = Parameters<typeof preferences.read>[0];

/** What the user has looked at and accepted, so that it isn't raised again. The marks stay on this device. */
export class ReviewMarks extends ChangeNotifier {
  static readonly instance = new ReviewMarks("corvane.subscriptions.monarch");
  static readonly expenses = new ReviewMarks("corvane.expenses.monarch");

  readonly #key: PreferenceKey;
  #marks: ReadonlySet<string>;
  #areStored: boolean;

  constructor(key: PreferenceKey) {
    super();
    this.#key = key;
    const stored = this.#stored;
    this.#marks = new Set(stored);
    this.#areStored = stored !== undefined;
    preferences.listen(() => this.#follow());
  }

  /** That the subscription is still running, though its last charge was on that day. */
  static stopped(subscriptionId: string, day: string): string {
    return `stopped:${subscriptionId}:${day}`;
  }

  /** That the recorded price holds, though so many dollars were charged. */
  static price(subscriptionId: string, charged: number): string {
    return `price:${subscriptionId}:${roundHalfAway(charged * 100)}`;
  }

  /** That a charge after the subscription was canceled is known. */
  static after(txnId: string): string {
    return `after:${txnId}`;
  }

  /** The same object until a mark is added, here or in another tab. */
  get marks(): ReadonlySet<string> {
    return this.#marks;
  }

  add(mark: string): void {
    if (this.#marks.has(mark)) return;
    this.#show([...(this.#stored ?? []), mark]);
    preferences.write(this.#key, [...this.#marks]);
  }

  /** All marks go at once, with the person who set them. */
  #follow(): void {
    const stored = this.#stored;
    const haveGone = this.#areStored && !stored;
    this.#areStored = stored !== undefined;
    if (haveGone) {
      this.#marks = new Set();
      this.notify();
    } else this.#show(stored ?? []);
  }

  /** Else they only ever come in addition: one that couldn't be stored holds until the app is closed. */
  #show(marks: readonly string[]): void {
    const all = new Set([...this.#marks, ...marks]);
    if (all.size === this.#marks.size) return;
    this.#marks = all;
    this.notify();
  }

  get #stored(): readonly string[] | undefined {
    return preferences.read(this.#key, (json) => asList(json, asText));
  }
}

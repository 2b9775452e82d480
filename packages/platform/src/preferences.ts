import { ChangeNotifier } from "./change_notifier.ts";

const prefix = "corvane.";
type PreferenceKey = `${typeof prefix}${string}`;

/**
 * Settings that belong to this browser, not to the account: small values, kept as JSON text.
 * Losing one is never an error, so nothing here throws. Follows what other tabs change.
 */
export class Preferences extends ChangeNotifier {
  constructor() {
    super();
    globalThis.addEventListener?.("storage", ({ key }) => {
      if (key === null || key.startsWith(prefix)) this.notify(); // null: all of them went
    });
  }

  /**
   * What `decode` makes of the stored value. Undefined when there is none, when storage is blocked,
   * and when `decode` throws, since another build may have stored something else.
   */
  read<T>(key: PreferenceKey, decode: (json: unknown) => T): T | undefined {
    try {
      const text = localStorage.getItem(key);
      return text === null ? undefined : decode(JSON.parse(text));
    } catch {
      return undefined;
    }
  }

  /** Answers whether the value will be there at the next start. */
  write(key: PreferenceKey, value: unknown): boolean {
    return this.#change(() => localStorage.setItem(key, JSON.stringify(value)));
  }

  delete(key: PreferenceKey): boolean {
    return this.#change(() => localStorage.removeItem(key));
  }

  /** Deletes all but those that are named. */
  clear(...kept: readonly PreferenceKey[]): boolean {
    const isTaken = (key: string) => key.startsWith(prefix) && !kept.some((other) => other === key);
    return this.#change(() => {
      for (const key of Object.keys(localStorage)) if (isTaken(key)) localStorage.removeItem(key);
    });
  }

  #change(change: () => void): boolean {
    try {
      change();
    } catch {
      return false;
    }
    this.notify();
    return true;
  }
}

export const preferences = new Preferences();

import type { AccountJson } from "./orv_account_info.ts";
import type { SignInFailure } from "./sign_in_error.ts";

/** What the tabs of the app, and the page to which Google comes back, tell each other. */
export type SignInNews =
  | { readonly kind: "signedIn"; readonly state: string; readonly account: AccountJson }
  | {
      readonly kind: "refused";
      readonly state: string;
      readonly code: SignInFailure;
      readonly message: string;
    }
  | { readonly kind: "heard"; readonly state: string }
  | { readonly kind: "signedOut" };

/** Tabs that are busy answer late; those in the background of a phone not at all. */
const patience = 1000;

export class SignInChannel {
  readonly #channel: BroadcastChannel;

  constructor(storeName: string) {
    this.#channel = new BroadcastChannel(`sign-in to ${storeName}`);
  }

  listen(listener: (news: SignInNews) => void, stop?: AbortSignal): void {
    const own = (event: MessageEvent<SignInNews>) => listener(event.data);
    this.#channel.addEventListener("message", own, { signal: stop });
  }

  tell(news: SignInNews): void {
    this.#channel.postMessage(news);
  }

  /** Gives whether another tab took it in. */
  tellAndWait(news: SignInNews & { readonly state: string }): Promise<boolean> {
    const done = new AbortController();
    return new Promise<boolean>((resolve) => {
      this.listen(({ kind, ...heard }) => {
        if (kind === "heard" && "state" in heard && heard.state === news.state) resolve(true);
      }, done.signal);
      setTimeout(resolve, patience, false);
      this.tell(news);
    }).finally(() => done.abort());
  }
}

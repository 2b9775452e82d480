import type { OrvAccountInfo } from "orv_auth";
import type { AuthGateState } from "orv_auth/ui";
import { ChangeNotifier } from "platform";
import { corvaneGate } from "./corvane_gate.ts";

type Gate = Pick<AuthGateState, "user" | "syncing" | "listen">;

/**
 * Who is signed in and whether the records sync. `account` goes away only when this person's time here has
 * ended; whatever is theirs may then be forgotten.
 */
export class CorvaneSession extends ChangeNotifier {
  static readonly instance = new CorvaneSession(corvaneGate);
  #account: OrvAccountInfo | undefined;
  #syncing = false;

  constructor(gate: Gate) {
    super();
    const follow = () => this.#update(gate.user, gate.syncing);
    gate.listen(follow);
    follow();
  }

  get account(): OrvAccountInfo | undefined {
    return this.#account;
  }

  get syncing(): boolean {
    return this.#syncing;
  }

  /** Tells nobody while the same person goes on in the same way. */
  #update(account: OrvAccountInfo | undefined, syncing: boolean): void {
    // A tab that slept may miss that somebody else has signed in; the one before goes first all the same.
    if (account && this.#account?.isOtherThan(account)) this.#update(undefined, false);
    const isSame = account ? this.#account?.equals(account) : !this.#account;
    if (isSame && syncing === this.#syncing) return;
    this.#account = account;
    this.#syncing = syncing;
    this.notify();
  }
}

import { ChangeNotifier, lifecycle, memoLast, readBase64, withTabLock, writeBase64 } from "platform";
import { asObject, asText } from "../../../models/index.ts";
import { type HostSettings, lacksService } from "../../../services/host_settings.ts";
import type { CorvaneSession } from "../../../session.ts";
import { sealTo } from "../../crypto/index.ts";
import type { NextStore } from "../../store/next_store.ts";
import { accountLabel } from "./account_label.ts";
import type { FeedAccount } from "./feed_account.ts";
import { FeedError, type FeedService, unreadable } from "./feed_service.ts";
import { type FeedStatus, readStatus, unlinked } from "./feed_status.ts";
import { institutionsIn } from "./institutions_in.ts";
import { presetAccountTypes } from "./preset_account_types.ts";
import { readBoxes } from "./read_boxes.ts";

export interface FeedParts {
  readonly store: NextStore;
  readonly service: FeedService;
  readonly session: Pick<CorvaneSession, "account" | "listen">;
  readonly readSettings: () => Promise<HostSettings>;
}

/** In milliseconds: for how long nobody looks for news by themselves. Banks are read once a day. */
const freshFor = 4 * 3_600_000;
/** In milliseconds: after that, another tab that reads the feed is left to it. */
const patience = 60_000;
/** In milliseconds, while Drive can't be reached. */
const retryPause = 60_000;

/**
 * The user's link to the service that reads their banks through SimpleFIN Bridge. What it sends is sealed for the
 * user's devices; they merge it into the store, one of them after the other and each of its tabs as well.
 */
export class BankFeed extends ChangeNotifier {
  /** Once it has been asked for. */
  protected host: HostSettings | undefined;
  /** The user has gone to connect other banks, and will want to see them. */
  protected isAtBridge = false;
  /** They have come back, and the banks are yet to be read. */
  #isDue = false;
  readonly #parts: FeedParts;
  #status = unlinked;
  #isKnown = false;
  /** Why the last attempt failed, until the service tells its state again. */
  #failure: string | undefined;
  #running = 0;
  /** When all was well the last time, by the clock of `Date.now`. */
  #checkedAt: number | undefined;
  #isWanted = false;
  #hasAccount: boolean;
  /** Ends what is under way when its link or its user has gone. */
  #leaving = new AbortController();
  #retry: ReturnType<typeof setTimeout> | undefined;
  readonly #namedIn = memoLast((problem: string, accounts: readonly FeedAccount[]) =>
    institutionsIn(problem, [...new Set(accounts.map(({ org }) => org))]),
  );

  constructor(parts: FeedParts) {
    super();
    this.#parts = parts;
    this.#hasAccount = parts.session.account !== undefined;
    parts.session.listen(() => this.#followSession());
    this.#followReadings();
    lifecycle.listen(() => lifecycle.value === "resumed" && this.#comeBack());
    // A window that was in sight all the time is come back to by a click into it.
    globalThis.addEventListener?.("focus", () => this.#comeBack());
  }

  // How it stands

  get status(): FeedStatus {
    return this.#status;
  }

  /** Whether the service has told how it stands. */
  get known(): boolean {
    return this.#isKnown;
  }

  get linked(): boolean {
    return this.#status.linked;
  }

  get busy(): boolean {
    return this.#running > 0;
  }

  get problem(): string | undefined {
    return this.#failure ?? this.#status.problem;
  }

  /** The link works, but the user has shared no bank with it. */
  get needsBanks(): boolean {
    return this.#status.problem?.includes("No connections available") ?? false;
  }

  /** The problem in words for the user. */
  get problemText(): string | undefined {
    if (!this.needsBanks) return this.problem;
    return "No banks shared with Corvane yet. Connect one on the Bridge (or allow Corvane to see one), then come back.";
  }

  /** What the service tells of a problem with this institution. */
  problemFor(org: string): string | undefined {
    const { problem } = this.#status;
    return problem && this.#namedIn(problem, this.accounts).has(org) ? problem : undefined;
  }

  // What it has brought

  /** By institution and name. */
  get accounts(): readonly FeedAccount[] {
    return this.#parts.store.bankAccounts;
  }

  account(id: string | undefined): FeedAccount | undefined {
    return this.#parts.store.bankAccount(id);
  }

  labelOf(account: FeedAccount): string {
    return accountLabel(account, this.accounts);
  }

  // What the user does

  /** Takes the setup token that the user has made on the Bridge. Fails with a sentence when that doesn't link it. */
  async connect(setupToken: string): Promise<void> {
    const pair = await this.#parts.store.inbox();
    if (!pair) throw new FeedError("The new layout isn’t unlocked.");
    await this.#run(async (signal) => {
      const { service } = this.#parts;
      const { key } = asObject(await service.ask({ method: "GET", path: "key" }, signal));
      const body = {
        token: await sealTo(readKey(key), setupToken.trim()),
        inbox: writeBase64(pair.publicKey, "base64url"),
      };
      this.#checkedAt = undefined; // it may be linked without an answer that says so
      this.#take(await service.ask({ method: "PUT", path: "link", body }, signal));
      await this.#sync(signal).catch((error) => {
        signal.throwIfAborted();
        this.#fail(error); // it is linked all the same
      });
    });
  }

  /**
   * Asks how the link stands, and for what is new, unless that was done a short time ago. Never fails: `problem` tells.
   * Nothing is known for long of a link that isn't there: another device may make it at any moment.
   */
  async check(): Promise<void> {
    this.#isWanted = true;
    if (this.busy || this.#isFresh) return;
    await this.#run(async (signal) => {
      this.host ??= await this.#parts.readSettings().catch(() => undefined);
      signal.throwIfAborted();
      if (this.host && lacksService(this.host, "bank")) return this.#take({ linked: false });
      this.#take(await this.#parts.service.ask({ method: "GET", path: "status" }, signal));
      if (this.linked) await this.#sync(signal);
    }).catch((error) => this.#fail(error));
  }

  /** Lets the banks be read now, and fails with a sentence when they can't be. Does nothing while that is under way. */
  async refresh(): Promise<void> {
    if (this.busy) return;
    await this.#run(async (signal) => {
      const question = { method: "POST", path: "refresh", patience: 65 } as const;
      this.#take(await this.#parts.service.ask(question, signal));
      await this.#sync(signal);
    }).catch((error) => {
      this.#fail(error);
      throw error;
    });
  }

  /** Lets the service forget the link. What it has brought stays. Fails with a sentence when it still has it. */
  async disconnect(): Promise<void> {
    const { signal } = this.#leaving;
    await this.#parts.service.ask({ method: "DELETE", path: "link" }, signal);
    this.#endWork(); // there is nothing more to read
    const { historyFrom, historyDone } = this.#status;
    this.#failure = undefined;
    this.#status = { ...unlinked, historyFrom, historyDone };
    this.notify();
  }

  // How it goes on

  get #isFresh(): boolean {
    if (this.#checkedAt === undefined || this.#parts.store.readings.haveParted) return false;
    return Date.now() - this.#checkedAt < freshFor;
  }

  #comeBack(): void {
    this.#isDue ||= this.isAtBridge;
    this.isAtBridge = false;
    if (this.#isDue) this.#readBanksWhenDue();
    else if (this.#isWanted) void this.check();
  }

  #readBanksWhenDue(): void {
    if (!this.#isDue || this.busy) return;
    this.#isDue = false;
    this.refresh().catch(() => {}); // `problem` tells
  }

  /** Another device that has read the feed must have linked it. */
  #followReadings(): void {
    const { store } = this.#parts;
    const lastBox = () => store.readings.starts.join();
    let known = lastBox();
    store.listen(() => {
      if (lastBox() === known) return;
      known = lastBox();
      if (this.#isWanted && this.#isKnown && !this.linked) void this.check();
    });
  }

  async #run(work: (signal: AbortSignal) => Promise<void>): Promise<void> {
    const { signal } = this.#leaving;
    this.#running++;
    this.notify();
    try {
      await work(signal);
    } catch (error) {
      if (!signal.aborted) throw error;
    } finally {
      if (!signal.aborted) {
        this.#running--;
        this.notify();
        this.#readBanksWhenDue();
      }
    }
  }

  #take(status: unknown): void {
    if (typeof status !== "object" || status === null) throw unreadable();
    this.#status = readStatus(status);
    this.#isKnown = true;
    this.#failure = undefined;
    this.notify(); // what follows may take minutes
  }

  #fail(error: unknown): void {
    if (!(error instanceof FeedError)) console.error("The bank feed failed: ", error);
    this.#failure = error instanceof Error ? error.message : `${error}`;
    this.#checkedAt = undefined;
    this.notify();
  }

  async #sync(signal: AbortSignal): Promise<void> {
    const { store, service } = this.#parts;
    let began = false;
    const read = async () => {
      began = true;
      await store.engine?.catchUp(); // another tab may have read it just now
      if (!store.engine) return;
      const isReady = await hasMetOthers(store);
      signal.throwIfAborted();
      if (!isReady) {
        this.#syncLater();
        throw new FeedError("New bank data waits until this device is in step with Google Drive.");
      }
      if (!(await readBoxes({ store, service, signal })))
        this.#fail(
          new FeedError(
            "A bank feed box wouldn’t open: was it sealed before the data key changed? Disconnect the Bridge, then connect it anew.",
          ),
        );
      this.#checkedAt = Date.now();
    };
    const waiting = AbortSignal.any([signal, AbortSignal.timeout(patience)]);
    await withTabLock("corvane.bank feed", read, waiting).catch((error) => {
      if (began || signal.aborted) throw error;
    });
    signal.throwIfAborted();
    await presetAccountTypes(store).catch((error) =>
      console.debug("Presetting account types failed: ", error),
    );
  }

  #syncLater(): void {
    clearTimeout(this.#retry);
    this.#checkedAt = undefined;
    const { keyMismatch } = this.#parts.store.keys; // which only the user can end
    if (!keyMismatch) this.#retry = setTimeout(() => this.check(), retryPause);
  }

  #followSession(): void {
    const hadAccount = this.#hasAccount;
    this.#hasAccount = this.#parts.session.account !== undefined;
    if (hadAccount && !this.#hasAccount) this.#forget();
    else if (this.#isWanted) void this.check();
  }

  /** Nothing of what is under way is waited for any more, nor does it change anything. */
  #endWork(): void {
    this.#leaving.abort();
    this.#leaving = new AbortController();
    clearTimeout(this.#retry);
    this.#running = 0;
  }

  #forget(): void {
    this.#endWork();
    this.#status = unlinked;
    this.#isKnown = false;
    this.#failure = undefined;
    this.#checkedAt = undefined;
    this.#isWanted = false;
    this.isAtBridge = false;
    this.#isDue = false;
    this.notify();
  }
}

/**
 * Whether this device knows what others have merged already. A new one would otherwise fetch two years again, and one
 * that was away put old balances over newer ones.
 */
async function hasMetOthers(store: NextStore): Promise<boolean> {
  await store.keys.connect();
  const { engine } = store;
  await engine?.pollNow();
  if (!engine?.remote || engine.needsReconnect || engine.replication.problem !== undefined) return false;
  return store.readings.areComplete && !engine.hasGaps;
}

function readKey(key: unknown): Uint8Array<ArrayBuffer> {
  try {
    const bytes = readBase64(asText(key) ?? "");
    if (bytes.length === 32) return bytes;
  } catch {
    // It is none.
  }
  throw unreadable();
}

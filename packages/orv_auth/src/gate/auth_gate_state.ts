import { DbEngine, DeviceIdentity, GDriveStorage, LocalStorage, type ModelRegistry } from "orv_db";
import { layers, showSnack } from "orv_ui";
import { ChangeNotifier, type HttpClient, lifecycle, ValueNotifier } from "platform";
import { OrvAccountInfo } from "../orv_account_info.ts";
import type { OrvAuth } from "../orv_auth.ts";
import { SignInError } from "../sign_in_error.ts";
import { type AuthMode, modeFile, readAccount, readAuthMode, saveChoice } from "./gate_files.ts";
import { confirmUnsent } from "./unsent_question.ts";

/** What the gate shows: the app when it is "ready". */
export type GateStatus = "bootstrapping" | "storeFailed" | "needsLogin" | "needsDriveAccess" | "ready";

export interface AuthGateOptions {
  readonly auth: OrvAuth;
  readonly appName: string;
  /** The name of the store on this device, and of its folder in Drive. */
  readonly storeName: string;
  /** Keeps the writers of different apps apart. */
  readonly namespace: string;
  readonly registry: ModelRegistry;
  /** Goes around the client that talks to Drive. */
  readonly wrapClient: (client: HttpClient) => HttpClient;
}

/**
 * Who uses the app, and with which store. The app always runs on the device's copy; Drive is joined in the
 * background. What one tab decides (a mode, a sign-out), every open tab follows.
 */
export class AuthGateState extends ChangeNotifier {
  /** Whether Drive is being reached, for the account menu. */
  readonly connectingNow = new ValueNotifier(false);
  readonly #options: AuthGateOptions;
  #status: GateStatus = "bootstrapping";
  #mode: AuthMode | undefined;
  #account: OrvAccountInfo | undefined;
  #engine: DbEngine | undefined;
  #error: string | undefined;
  #googleProblem: string | undefined;
  #isBusy = false;

  #storage: LocalStorage | undefined;
  #identity: Promise<DeviceIdentity> | undefined;
  #opening: Promise<DbEngine> | undefined;
  #connecting: Promise<void> | undefined;
  #wasRefused = false;

  constructor(options: AuthGateOptions) {
    super();
    this.#options = options;
  }

  get status(): GateStatus {
    return this.#status;
  }

  get engine(): DbEngine | undefined {
    return this.#engine;
  }

  /** Whose records these are; undefined in local mode. What is not known yet is unset. */
  get account(): OrvAccountInfo | undefined {
    return this.#account;
  }

  /** What went wrong, in words for the user. */
  get error(): string | undefined {
    return this.#error;
  }

  /** Why Google sign-in cannot be offered. */
  get googleProblem(): string | undefined {
    return this.#googleProblem;
  }

  /** Something that the user asked for is under way. */
  get isBusy(): boolean {
    return this.#isBusy;
  }

  get syncing(): boolean {
    return this.#engine?.remote !== undefined && !this.#engine.needsReconnect;
  }

  /** The user wants Drive and it isn't there; what is tried in the background meanwhile doesn't count. */
  get isDisconnected(): boolean {
    return this.#mode === "google" && !this.syncing && (this.#isBusy || !this.#connecting);
  }

  /** Opens the device's store and goes on as the user left it. To be called once, and again after "storeFailed". */
  async open(): Promise<void> {
    this.#show("bootstrapping");
    try {
      this.#storage ??= await this.#openStorage();
      const mode = await readAuthMode(this.#storage);
      if (mode) await this.#enter(mode);
      else await this.#showLogin();
    } catch (error) {
      this.#show(
        "storeFailed",
        `${this.#options.appName} couldn't open its local storage: ${wordsFor(error)}`,
      );
    }
  }

  async chooseLocal(): Promise<void> {
    await this.#asUser(async () => {
      await saveChoice(this.#storage!, "local");
      await this.#enter("local");
    }, says("Could not start: "));
  }

  /** Opens Google's pop-up: call it in the tap itself. */
  async signIn(): Promise<void> {
    const known = this.#account;
    if (known) return this.reconnectDrive();
    const answer = this.#options.auth.signIn();
    await this.#asUser(async () => this.#join(await answer), says("Sign-in failed: "));
  }

  /** Asks for Drive again where only the user can help: call it in the tap itself. */
  async reconnectDrive(): Promise<void> {
    const isRunning = this.#status === "ready";
    const mustAsk = this.#wasRefused || !isRunning;
    const answer = mustAsk ? this.#options.auth.requestAuthorization(this.#account) : undefined;
    const work = async () => {
      await answer;
      await this.#connect();
    };
    await this.#asUser(work, isRunning ? reconnectFailure : driveAccessFailure);
  }

  /** Leaves Drive for later; it is tried again at every start. */
  useThisDeviceOnly(): void {
    this.#show("ready", this.#error);
  }

  async signOut(): Promise<void> {
    const work = async () => {
      const usesDrive = this.#mode === "google";
      if (usesDrive && this.#engine && !(await this.#mayLeave(this.#engine))) return;
      await this.#close();
      try {
        if (usesDrive) await this.#forgetEverything();
        else await saveChoice(this.#storage!, undefined);
      } catch (error) {
        await this.open(); // nothing was removed, so nobody is signed out
        throw error;
      }
      await this.#showLogin();
    };
    await this.#asUser(work, says("Could not sign out: "));
  }

  async #openStorage(): Promise<LocalStorage> {
    const storage = await LocalStorage.create(this.#options.storeName);
    storage.listen((paths) => paths.includes(modeFile) && this.#inBackground(this.#followOtherTab()));
    this.#options.auth.listenToAccounts((account) => account && this.#inBackground(this.#join(account)));
    lifecycle.listen(() => this.#followLifecycle());
    addEventListener("online", () => this.#followLifecycle());
    return storage;
  }

  async #enter(mode: AuthMode): Promise<void> {
    this.#mode = mode;
    this.#account = mode === "google" ? await readAccount(this.#storage!) : undefined;
    this.#engine = await this.#openEngine();
    this.#show("ready");
    this.#comeBack();
  }

  #openEngine(): Promise<DbEngine> {
    this.#opening ??= this.#newEngine().catch((error) => {
      this.#opening = undefined;
      throw error;
    });
    return this.#opening;
  }

  async #newEngine(): Promise<DbEngine> {
    const { namespace, registry } = this.#options;
    const storage = this.#storage!;
    this.#identity ??= DeviceIdentity.resolve(storage, namespace);
    const engine = new DbEngine({ device: (await this.#identity).id, storage, registry });
    await engine.load();
    let wasSyncing = false;
    engine.listen(() => {
      if (this.syncing === wasSyncing || engine !== this.#engine) return;
      wasSyncing = this.syncing;
      this.#changed();
      if (!wasSyncing) this.#comeBack();
    });
    return engine;
  }

  async #showLogin(): Promise<void> {
    this.#googleProblem = await this.#options.auth.initialize().then(
      () => undefined,
      (error) => `Google sign-in is unavailable: ${wordsFor(error)}`,
    );
    this.#show("needsLogin");
  }

  /** Takes over a sign-in, wherever it came from: this tab, another one, or a pop-up that outlived its tab. */
  async #join(account: OrvAccountInfo): Promise<void> {
    if (this.#mode !== "google") {
      this.#mode = "google";
      this.#account = account;
      await saveChoice(this.#storage!, "google", account);
    }
    this.#engine = await this.#openEngine();
    await this.#connect();
  }

  /** One attempt at a time, shared by all who ask. */
  #connect(): Promise<void> {
    this.#connecting ??= this.#attachDrive().finally(() => {
      this.#connecting = undefined;
      this.#changed();
    });
    this.#changed();
    return this.#connecting;
  }

  async #attachDrive(): Promise<void> {
    const { auth, storeName, wrapClient } = this.#options;
    const engine = this.#engine;
    if (!engine || this.syncing) return;
    this.#wasRefused = !(await auth.hasAuthorization());
    if (this.#wasRefused) {
      if (this.#status !== "ready") this.#show("needsDriveAccess");
      return;
    }
    const settings = await auth.initialize();
    const client = wrapClient(auth.authenticatedClient());
    const account = await this.#ownerIn(client);
    if (!account) return this.#attachDrive(); // access has just been withdrawn, which it finds out at once
    const remote = await GDriveStorage.create(client, storeName, settings);
    if (engine !== this.#engine) return;
    await engine.attachRemote(remote);
    if (engine !== this.#engine) return;
    if (!this.#account?.equals(account)) await saveChoice(this.#storage!, "google", account);
    this.#account = account;
    this.#show("ready");
  }

  /**
   * The records of two people never mix: whoever Drive belongs to must be the one that is remembered.
   * Undefined when there is no access to Drive.
   */
  async #ownerIn(client: HttpClient): Promise<OrvAccountInfo | undefined> {
    const found = await this.#options.auth.fetchIdentity(client);
    if (!found && !(await this.#options.auth.hasAuthorization())) return undefined;
    if (!found) throw new Error("Google didn't tell whose Drive this is. Please try again.");
    const known = this.#account ?? new OrvAccountInfo();
    if (!known.isOtherThan(found)) return known.mergedWith(found);
    this.#wasRefused = true;
    throw new SignInError(
      "otherAccount",
      `The records on this device belong to ${known.email}. To use ${found.email}, sign out first.`,
    );
  }

  /** What to do whenever the app, the network or a lost connection comes back. */
  #comeBack(): void {
    if (this.#status === "needsLogin" && this.#googleProblem) this.#inBackground(this.#showLogin());
    if (this.#status === "ready" && this.isDisconnected) this.#inBackground(this.#connect());
  }

  #followLifecycle(): void {
    const engine = this.#engine;
    if (lifecycle.value !== "resumed") {
      if (engine) this.#inBackground(engine.flush());
      return;
    }
    if (engine) this.#inBackground(engine.pollNow());
    this.#comeBack();
  }

  async #followOtherTab(): Promise<void> {
    const mode = await readAuthMode(this.#storage!);
    if (mode === this.#mode) return;
    if (mode) return this.#enter(mode);
    await this.#close();
    await this.#showLogin();
  }

  /** Sends what it can, and asks when something is left. */
  async #mayLeave(engine: DbEngine): Promise<boolean> {
    if (engine.unsyncedCount > 0) showSnack("Sending your last edits to Drive…");
    await engine.flush();
    return engine.unsyncedCount === 0 || confirmUnsent(engine.pendingCount, engine.blobs.pendingCount);
  }

  async #close(): Promise<void> {
    for (const layer of layers.open.toReversed()) layers.close(layer);
    const engine = this.#engine;
    this.#engine = undefined;
    this.#opening = undefined;
    this.#identity = undefined; // the store may have been emptied, and is then another device's
    this.#mode = undefined;
    this.#account = undefined;
    this.#wasRefused = false;
    this.#show("bootstrapping");
    await engine?.dispose();
  }

  async #forgetEverything(): Promise<void> {
    await this.#storage!.clear();
    await this.#options.auth.signOut().catch((error) => console.debug("Google sign-out failed: ", error));
  }

  async #asUser(work: () => Promise<void>, failure: (error: unknown) => string | undefined): Promise<void> {
    this.#isBusy = true;
    this.#error = undefined;
    this.#changed();
    try {
      await work();
    } catch (error) {
      this.#fail(failure(error));
    } finally {
      this.#isBusy = false;
      this.#changed();
    }
  }

  #fail(message: string | undefined): void {
    this.#error = message;
    // Over the running app, only the bar that says that Drive is missing has a place for it.
    if (message && this.#status === "ready" && !this.isDisconnected) showSnack(message);
  }

  #inBackground(work: Promise<void>): void {
    work.catch((error) => console.debug("Background Drive connect failed: ", error));
  }

  #show(status: GateStatus, error?: string): void {
    this.#status = status;
    this.#error = error;
    this.#changed();
  }

  #changed(): void {
    this.connectingNow.value = this.#mode === "google" && this.#connecting !== undefined && !this.syncing;
    this.notify();
  }
}

const wordsFor = (error: unknown) => (error instanceof Error ? error.message : String(error));
const isCanceled = (error: unknown) => error instanceof SignInError && error.code === "canceled";

/** Words for a failure; none for a user who has changed their mind. */
const says = (what: string) => (error: unknown) => (isCanceled(error) ? undefined : what + wordsFor(error));
const refused = says("Drive access failed: ");

const reconnectFailure = (error: unknown) =>
  error instanceof SignInError ? refused(error) : `Could not reconnect to Drive: ${wordsFor(error)}`;

function driveAccessFailure(error: unknown): string | undefined {
  if (isCanceled(error)) return "Drive access is needed to sync. You can continue offline instead.";
  return error instanceof SignInError ? refused(error) : `Could not connect to Drive: ${wordsFor(error)}`;
}

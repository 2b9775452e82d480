import { type HttpClient, httpClient, SealedEntries } from "platform";
import { authorizedClient } from "./authorized_client.ts";
import { readDriveIdentity } from "./drive_identity.ts";
import { GoogleGrant } from "./google_grant.ts";
import type { GoogleSettings, HostGoogleSettings } from "./google_settings.ts";
import { GoogleSignIn } from "./google_sign_in.ts";
import { OrvAccountInfo } from "./orv_account_info.ts";
import { SignInChannel, type SignInNews } from "./sign_in_channel.ts";
import { SignInError } from "./sign_in_error.ts";

type AccountListener = (account: OrvAccountInfo | undefined) => void;

/**
 * The app's single door to Google. One sign-in is kept per store and browser, and shared by all tabs. Google
 * is asked for the identity and for Drive at once.
 */
export class OrvAuth {
  readonly #readSettings: () => Promise<HostGoogleSettings>;
  readonly #channel: SignInChannel;
  readonly #grant: GoogleGrant;
  readonly #signIn: GoogleSignIn;
  readonly #listeners = new Set<AccountListener>();
  #settings: Promise<GoogleSettings> | undefined;

  constructor(storeName: string, readSettings: () => Promise<HostGoogleSettings>) {
    const entries = new SealedEntries();
    this.#readSettings = readSettings;
    this.#channel = new SignInChannel(storeName);
    this.#grant = new GoogleGrant(entries, storeName);
    this.#signIn = new GoogleSignIn(entries, storeName, this.#grant, this.#channel);
    this.#channel.listen((news) => this.#hear(news));
  }

  /**
   * Gives the host's settings, which are also what `GDriveStorage.create` needs. Fails when the host cannot
   * be reached, and may then be called again; and when it has no Google client id.
   */
  readonly initialize = (): Promise<GoogleSettings> => {
    this.#settings ??= this.#readSettings()
      .then(withClientId)
      .catch((error) => {
        this.#settings = undefined;
        throw error;
      });
    return this.#settings;
  };

  /**
   * Opens Google's pop-up: call it in the tap itself, before anything is awaited. Fails with a `SignInError`,
   * "canceled" when the user came back without an answer. One that comes later still counts: it is told to
   * `listenToAccounts`.
   */
  signIn(): Promise<OrvAccountInfo> {
    return this.#signIn.ask(this.initialize);
  }

  /**
   * Asks for Drive in Google's pop-up, so it too belongs in the tap itself. With an account, the answer of
   * another one is refused ("otherAccount").
   */
  async requestAuthorization(account?: OrvAccountInfo): Promise<void> {
    await this.#signIn.ask(this.initialize, account?.email);
    if (await this.hasAuthorization()) return;
    throw new SignInError("canceled", "Access to Google Drive was not granted.");
  }

  /** For the page to which Google's pop-up comes back. Gives whether a tab of the app has heard of it. */
  async finishSignIn(answer: URL): Promise<boolean> {
    return this.#signIn.finish(answer, await this.initialize());
  }

  /** The account of a sign-in that still holds, without any pop-up. */
  async resume(): Promise<OrvAccountInfo | undefined> {
    const account = await this.#grant.resume();
    if (account) this.#announce(account);
    return account;
  }

  /**
   * Tells the account after every sign-in, also one of another tab or one that was finished while nobody
   * listened, and undefined after a sign-out. Returns how to stop.
   */
  listenToAccounts(listener: AccountListener): () => void {
    const own: AccountListener = (account) => listener(account);
    this.#listeners.add(own);
    this.#takeNews().then((account) => account && this.#announce(account));
    return () => {
      this.#listeners.delete(own);
    };
  }

  /** Whether Drive may be used, without any pop-up. */
  async hasAuthorization(): Promise<boolean> {
    return (await this.driveAccount()) !== undefined;
  }

  /**
   * For services that need to know who asks. It opens nothing, least of all Drive: the token for that leaves this
   * package in requests to Drive only. Undefined when nobody is signed in.
   */
  accessToken(): Promise<string | undefined> {
    return this.#grant.identityToken();
  }

  /** Takes back such a token when a service has refused it, so that the next one is fresh. */
  forgetAccessToken(token: string): Promise<void> {
    return this.#grant.forgetIdentityToken(token);
  }

  /** Whose Drive may be used, without any pop-up. Undefined when nobody is signed in, or Drive was not granted. */
  async driveAccount(): Promise<OrvAccountInfo | undefined> {
    return (await this.#grant.driveAccess())?.account;
  }

  /** A client for the account's Drive; without one it stays with the account that it first speaks for. */
  authenticatedClient(account?: OrvAccountInfo): HttpClient {
    return authorizedClient(this.#grant, httpClient, account);
  }

  /** Who uses Drive through that client; undefined when that cannot be found out. */
  fetchIdentity(client: HttpClient): Promise<OrvAccountInfo | undefined> {
    return readDriveIdentity(client, this.initialize);
  }

  /** Forgets the sign-in in this browser. Revoking it would sign out the user's other devices, too. */
  async signOut(): Promise<void> {
    await Promise.all([this.#signIn.forget(), this.#grant.forget()]);
    this.#channel.tell({ kind: "signedOut" });
    this.#announce(undefined);
  }

  #hear(news: SignInNews): void {
    if (news.kind === "signedOut") this.#announce(undefined);
    if (news.kind !== "signedIn") return;
    this.#channel.tell({ kind: "heard", state: news.state });
    if (this.#listeners.size === 0) return; // the first to listen will be told
    this.#takeNews();
    this.#announce(OrvAccountInfo.fromJson(news.account));
  }

  #takeNews(): Promise<OrvAccountInfo | undefined> {
    return this.#grant.takeNews().catch((error) => {
      console.warn("Could not read the last sign-in: ", error);
      return undefined;
    });
  }

  #announce(account: OrvAccountInfo | undefined): void {
    for (const listener of [...this.#listeners]) listener(account);
  }
}

function withClientId(settings: HostGoogleSettings): GoogleSettings {
  const { googleClientId } = settings;
  if (!googleClientId) throw new Error("the app's server has no Google client id.");
  return { ...settings, googleClientId };
}

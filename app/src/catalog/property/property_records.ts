import { NetLog } from "orv_net";
import { ChangeNotifier, type HttpClient, now } from "platform";
import { type MonarchCache, openMonarchCache } from "../../monarch/cache/monarch_cache.ts";
import { relayClient } from "../../services/relay_client.ts";
import { askService, type CatalogAccess } from "../catalog_service.ts";
import { isComplete, normalize } from "./property_address.ts";
import { type PropertiesByAddress, PropertyFiles, withRecord } from "./property_files.ts";
import { PropertyRecord } from "./property_record.ts";

/**
 * Where the look-up of an address stands: under way, or ended without a record, because there was no usable answer,
 * the service knows none, or the month's look-ups are used up.
 */
export type PropertyLookup = "asking" | "unavailable" | "noRecord" | "limit";

interface PropertyRecordsOptions {
  readonly openCache?: () => Promise<MonarchCache>;
  readonly client?: HttpClient;
  readonly clock?: () => Temporal.PlainDateTime;
}

interface Question {
  /** Normalized. */
  readonly address: string;
  readonly year: number | undefined;
}

type Failure = Exclude<PropertyLookup, "asking">;

const none: PropertiesByAddress = new Map();

/** In seconds: a record that lacks a year is asked for again when it was checked longer ago. */
const recheckAfter = 7_776_000;

/** Nobody is signed in until `connect` says otherwise. */
const noAccess: CatalogAccess = { accessToken: async () => undefined, forgetAccessToken: async () => {} };

/**
 * The county's records of the household's properties. Whoever needs one just reads it, each time it is drawn: a
 * record that is missing is looked up, once in a run of the app, and told when it comes.
 */
export class PropertyRecords extends ChangeNotifier {
  static readonly instance = new PropertyRecords();

  /** When the service last answered in this run of the app. */
  lastAsked: Temporal.PlainDateTime | undefined;
  /** Why the last look-up failed; undefined after one that didn't. */
  problem: "unavailable" | "limit" | undefined;
  readonly #openCache: () => Promise<MonarchCache>;
  readonly #client: HttpClient;
  readonly #clock: () => Temporal.PlainDateTime;
  /** Undefined once somebody has left: a page of theirs may still be there, and nobody looks up for it where they live. */
  #access: CatalogAccess | undefined = noAccess;
  #files: Promise<PropertyFiles> | undefined;
  #records: PropertiesByAddress | undefined;
  #loading: Promise<void> | undefined;
  readonly #lookups = new Map<string, PropertyLookup>();
  readonly #asked = new Set<string>();
  /** Ends what is under way for somebody who has left. */
  #leaving = new AbortController();
  /** What could not be asked for, as nobody was signed in. */
  readonly #unsent = new Set<Question>();

  constructor(options: PropertyRecordsOptions = {}) {
    super();
    this.#openCache = options.openCache ?? (() => openMonarchCache("property"));
    this.#client = NetLog.wrap(options.client ?? relayClient("property"), "property");
    this.#clock = options.clock ?? now;
  }

  static readonly normalize = normalize;

  /** Whether an address can be looked up. */
  static complete(address: string | undefined): boolean {
    return address !== undefined && isComplete(normalize(address));
  }

  /** Asks in the name of whoever has signed in, also for what could not be asked for before. */
  connect(access: CatalogAccess): void {
    const hasLeft = !this.#access;
    this.#access = access;
    if (hasLeft) this.notify(); // who is drawn again asks
    const questions = [...this.#unsent];
    this.#unsent.clear();
    for (const question of questions) this.#asked.delete(keyOf(question));
    for (const question of questions) this.#askIfNeeded(question);
  }

  /** The record that is kept, if any. `year` is the one whose tax is needed. */
  recordFor(
    address: string | undefined,
    { year }: { year?: number | undefined } = {},
  ): PropertyRecord | undefined {
    if (address === undefined || !PropertyRecords.complete(address)) return undefined;
    const question = { address: normalize(address), year };
    if (this.#records) this.#askIfNeeded(question);
    else void this.#load().then(() => this.#askIfNeeded(question));
    return this.#records?.get(question.address);
  }

  /** Nothing for an address that was never looked up, or whose record was found. */
  statusOf(address: string | undefined): PropertyLookup | undefined {
    if (!this.#access) return "unavailable";
    return address === undefined ? undefined : this.#lookups.get(normalize(address));
  }

  get kept(): PropertiesByAddress {
    if (!this.#records) void this.#load();
    return this.#records ?? none;
  }

  /** Removes everything from the device: where somebody lives is nothing for whoever uses it next. */
  async forget(): Promise<void> {
    const files = await this.#open();
    this.#forgetShown();
    await files.clear();
  }

  #forgetShown(): void {
    this.#leaving.abort();
    this.#leaving = new AbortController();
    this.#access = undefined;
    this.#records = none;
    this.#lookups.clear();
    this.#asked.clear();
    this.#unsent.clear();
    this.lastAsked = undefined;
    this.problem = undefined;
    this.notify();
  }

  #load(): Promise<void> {
    this.#loading ??= this.#read().catch((error) => {
      warnUnread(error);
      this.#show(none);
    });
    return this.#loading;
  }

  async #read(): Promise<void> {
    this.#show(await (await this.#open()).read());
  }

  #open(): Promise<PropertyFiles> {
    this.#files ??= this.#openCache().then((cache) => {
      const files = new PropertyFiles(cache);
      files.listen(() => this.#follow(files).catch(warnUnread));
      return files;
    });
    return this.#files;
  }

  /** Another tab only ever adds records, or forgets all of them. */
  async #follow(files: PropertyFiles): Promise<void> {
    const stored = await files.read();
    if (stored.size === 0) this.#forgetShown();
    else this.#show(stored);
  }

  #show(stored: PropertiesByAddress): void {
    this.#records = new Map([...(this.#records ?? none), ...stored]);
    this.notify();
  }

  #askIfNeeded(question: Question): void {
    if (!this.#access) return;
    const { address, year } = question;
    const record = this.#records?.get(address);
    if (record && (year === undefined || record.taxes.has(year) || !this.#isOld(record))) return;
    if (this.#asked.has(keyOf(question)) || !this.#mayAnswer(address)) return;
    this.#asked.add(keyOf(question));
    void this.#lookUp(question, this.#access);
  }

  /** Each look-up costs money. The one under way mostly brings all years, and an unknown address stays unknown. */
  #mayAnswer(address: string): boolean {
    const lookup = this.#lookups.get(address);
    return lookup !== "asking" && lookup !== "noRecord";
  }

  #isOld({ checkedAt, fetchedAt }: PropertyRecord): boolean {
    return (checkedAt ?? fetchedAt).until(this.#clock()).total("seconds") > recheckAfter;
  }

  async #lookUp(question: Question, access: CatalogAccess): Promise<void> {
    const { signal } = this.#leaving;
    this.#lookups.set(question.address, "asking");
    const failure = await this.#fetch(question, access, signal).catch((error): Failure => {
      console.warn("Looking up a property failed: ", error);
      return "unavailable";
    });
    if (signal.aborted) return;
    if (failure) this.#lookups.set(question.address, failure);
    this.problem = failure === "noRecord" ? undefined : failure;
    this.notify();
  }

  async #fetch(question: Question, access: CatalogAccess, signal: AbortSignal): Promise<Failure | undefined> {
    const { address, year } = question;
    const query = new URLSearchParams({ address, ...(year === undefined ? {} : { year: `${year}` }) });
    const answer = await askService(this.#client, access, `/v1/property?${query}`);
    if (signal.aborted) return undefined;
    if (!answer) {
      this.#unsent.add(question);
      return "unavailable";
    }
    this.lastAsked = this.#clock();
    if (answer.status === 404) return "noRecord";
    if (answer.status === 429) return "limit";
    const record = answer.status === 200 ? PropertyRecord.fromJson(JSON.parse(answer.body)) : undefined;
    if (!record) return "unavailable";
    this.#records = withRecord(this.#records ?? none, address, record);
    this.#lookups.delete(address);
    await (await this.#open()).add(address, record, signal);
    return undefined;
  }
}

const keyOf = ({ address, year }: Question) => `${address}|${year}`;

const warnUnread = (error: unknown) => console.warn("Reading the property records failed: ", error);

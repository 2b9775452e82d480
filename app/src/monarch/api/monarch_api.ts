import type { JsonObject } from "orv_db";
import { NetLog } from "orv_net";
import { type HttpClient, type HttpResponse, wordsFor } from "platform";
import { asObject, asText } from "../../models/index.ts";
import { RelayError, relayClient } from "../../services/relay_client.ts";
import {
  MonarchAccount,
  MonarchCategory,
  MonarchSnapshot,
  MonarchStream,
  MonarchTxn,
} from "../models/index.ts";
import { objectsIn } from "../models/monarch_json.ts";
import { dataIn, tokenIn } from "./monarch_answer.ts";
import {
  accountsDocument,
  categoriesDocument,
  meDocument,
  refusedField,
  snapshotsDocument,
  streamsDocument,
  transactionsDocument,
  withoutFields,
} from "./monarch_documents.ts";
import { MonarchError, MonarchUnauthorized } from "./monarch_error.ts";

const pageSize = 500;

/** For whom Monarch is asked; an aborted call fails with the signal's reason. */
export interface MonarchAccess {
  readonly token: string;
  readonly signal?: AbortSignal;
}

/** The user as Monarch knows them. */
export interface MonarchMe {
  readonly name: string | undefined;
  readonly displayName: string | undefined;
  readonly email: string | undefined;
}

/** What Monarch answers. Everything fails with a `MonarchError`, or with a `TypeError` on an answer that makes no sense. */
export class MonarchApi {
  readonly #deviceId: () => Promise<string>;
  readonly #client: HttpClient;
  readonly #loginClient: HttpClient;
  /** The optional fields that Monarch has refused. */
  readonly #rejected = new Set<string>();

  constructor(deviceId: () => Promise<string>, client = relayClient("monarch")) {
    this.#deviceId = deviceId;
    this.#client = NetLog.wrap(client);
    this.#loginClient = client; // the password must not get into the log
  }

  /** Opens a session, and gives its token. `code` is that of an authenticator app, or empty. */
  async login(email: string, password: string, code: string): Promise<string> {
    const body = { username: email, password, supports_mfa: true, trusted_device: true };
    const response = await this.#post(
      this.#loginClient,
      "/auth/login/",
      code === "" ? body : { ...body, totp: code },
    );
    return tokenIn(response, code);
  }

  async me(access: MonarchAccess): Promise<MonarchMe> {
    const ask = (document: string) => this.#query(access, document);
    const { me } = await ask(meDocument).catch((error) => {
      if (!isRefusal(error) || !error.message.includes("displayName")) throw error;
      return ask(meDocument.replace(" displayName", ""));
    });
    const { name, displayName, email } = asObject(me);
    const wordsIn = (json: unknown) => asText(json)?.trim() || undefined;
    return { name: wordsIn(name), displayName: wordsIn(displayName), email: wordsIn(email) };
  }

  async accounts(access: MonarchAccess): Promise<readonly MonarchAccount[]> {
    const { accounts } = await this.#queryWhatIsKnown(access, accountsDocument);
    return objectsIn(accounts ?? []).map(MonarchAccount.fromMonarch);
  }

  async categories(access: MonarchAccess): Promise<readonly MonarchCategory[]> {
    const { categories } = await this.#query(access, categoriesDocument);
    return objectsIn(categories ?? []).map(MonarchCategory.fromMonarch);
  }

  async streams(access: MonarchAccess): Promise<readonly MonarchStream[]> {
    const variables = { includeLiabilities: false, includePending: true };
    const answer = await this.#queryWhatIsKnown(access, streamsDocument, variables);
    return objectsIn(answer.recurringTransactionStreams ?? [])
      .filter((item) => typeof item.stream === "object" && item.stream !== null)
      .map(MonarchStream.fromMonarch);
  }

  /** Day keys, both included. */
  async snapshots(
    access: MonarchAccess,
    accountId: string,
    startDate: string,
    endDate: string,
  ): Promise<readonly MonarchSnapshot[]> {
    const answer = await this.#query(access, snapshotsDocument, { accountId, startDate, endDate });
    return objectsIn(answer.snapshotsForAccount ?? []).map(MonarchSnapshot.fromMonarch);
  }

  /**
   * Every transaction between two days, both included, once. When some go while the pages are read, the rows
   * behind them move up, past the next page: then it reads them all again.
   */
  async transactions(
    access: MonarchAccess,
    startDate: string,
    endDate: string,
    onProgress: (fetched: number, total: number) => void = () => {},
  ): Promise<readonly MonarchTxn[]> {
    for (let attempt = 1; ; attempt++) {
      const found = new Map<string, MonarchTxn>();
      const totals: number[] = [];
      for (let offset = 0; ; offset += pageSize) {
        const { total, page } = await this.#page(access, startDate, endDate, offset);
        const before = found.size;
        for (const txn of page) found.set(txn.id, txn);
        if (total !== undefined) totals.push(total);
        onProgress(found.size, total ?? found.size);
        const isLast =
          page.length < pageSize ||
          (total !== undefined && offset + pageSize >= total) ||
          found.size === before;
        if (isLast) break;
      }
      const someWent = totals.length > 0 && totals.at(-1)! < totals[0]!;
      if (!someWent || attempt === 3) return [...found.values()];
    }
  }

  async #page(access: MonarchAccess, startDate: string, endDate: string, offset: number) {
    const filters = { search: "", categories: [], accounts: [], tags: [], startDate, endDate };
    const variables = { offset, limit: pageSize, orderBy: "date", filters };
    const answer = await this.#queryWhatIsKnown(access, transactionsDocument, variables);
    const { totalCount, results } = asObject(answer.allTransactions);
    const page = objectsIn(results ?? []).map(MonarchTxn.fromMonarch);
    return { page, total: typeof totalCount === "number" ? Math.trunc(totalCount) : undefined };
  }

  /** Asks again without each optional field that Monarch refuses, and never for that field any more. */
  async #queryWhatIsKnown(
    access: MonarchAccess,
    document: string,
    variables?: JsonObject,
  ): Promise<JsonObject> {
    for (;;) {
      try {
        return await this.#query(access, withoutFields(document, this.#rejected), variables);
      } catch (error) {
        const field = isRefusal(error) ? refusedField(error.message, this.#rejected) : undefined;
        if (field === undefined) throw error;
        this.#rejected.add(field);
      }
    }
  }

  async #query(
    { token, signal }: MonarchAccess,
    query: string,
    variables: JsonObject = {},
  ): Promise<JsonObject> {
    const operationName = /^query (\w+)/.exec(query)![1];
    const body = { operationName, query, variables };
    return dataIn(
      await this.#post(this.#client, "/graphql", body, { Authorization: `Token ${token}` }, signal),
    );
  }

  async #post(
    client: HttpClient,
    url: string,
    body: JsonObject,
    more: { readonly [name: string]: string } = {},
    signal?: AbortSignal,
  ): Promise<HttpResponse> {
    try {
      const headers = {
        Accept: "application/json",
        "Content-Type": "application/json",
        "Client-Platform": "web",
        "Device-UUID": await this.#deviceId(),
        ...more,
      };
      return await client({ method: "POST", url, headers, body: JSON.stringify(body), signal });
    } catch (error) {
      signal?.throwIfAborted();
      // The app's own server has words for whatever keeps it from asking.
      const isOwn = error instanceof RelayError && error.reason !== "unreachable";
      if (isOwn) throw new MonarchError(error.message);
      throw new MonarchError(`Could not reach Monarch (${wordsFor(error).replace(/\.$/, "")}).`);
    }
  }
}

/** Monarch's answer to the question itself, rather than to who asks. */
const isRefusal = (error: unknown): error is MonarchError =>
  error instanceof MonarchError && !(error instanceof MonarchUnauthorized);

import { type HttpClient, HttpError, httpClient, readJsonObject } from "platform";

/** The services that refuse calls from a web page, by the names under which the host carries them. */
export type RelayedService = "monarch" | "catalog" | "property" | "bank";

/**
 * Why there is no answer: the host's settings have no address for the service, the host doesn't carry this
 * request, it has too much to do, or the service couldn't be reached.
 */
export type RelayFailure = "notConfigured" | "refused" | "busy" | "unreachable";

/** The host has no answer of the service to give. `reason` tells why, the message says it in words. */
export class RelayError extends HttpError {
  declare readonly reason: RelayFailure;

  constructor(reason: RelayFailure, message: string) {
    super(message, { reason });
  }
}

/**
 * A client for one service, by way of the host. A request's `url` is the path and query at the service, such
 * as "/graphql". Every answer is the service's own, whatever its status. It fails with a `RelayError` when the
 * host has none to give, and like every client when the host itself can't be reached.
 */
export function relayClient(service: RelayedService, client: HttpClient = httpClient): HttpClient {
  return async ({ method, url: path, headers, body, timeout, signal }) => {
    const answer = await client({
      method: "POST",
      url: `/relay/${service}`,
      headers: { "content-type": "application/json" },
      body: JSON.stringify({ method, path, headers, body }),
      timeout,
      signal,
    });
    const { "corvane-relay": outcome, ...passed } = answer.headers;
    if (outcome === "answered") return { ...answer, headers: passed };
    throw new RelayError(readFailure(outcome), readSentence(answer.body));
  };
}

const failures: readonly string[] = ["notConfigured", "refused", "busy"] satisfies RelayFailure[];

/** Without the host's mark the answer is of something in between, such as a proxy or a hotel's sign-in page. */
function readFailure(outcome: string | undefined): RelayFailure {
  return outcome && failures.includes(outcome) ? (outcome as RelayFailure) : "unreachable";
}

function readSentence(body: string): string {
  const { error } = readJsonObject(body) ?? {};
  return typeof error === "string" ? error : "The app's server doesn't answer as it should.";
}

export interface HttpRequest {
  readonly method: "GET" | "POST" | "PUT" | "PATCH" | "DELETE";
  readonly url: string;
  readonly headers?: { readonly [name: string]: string };
  readonly body?: string;
  /** Milliseconds until the request is given up, its answer's body included. */
  readonly timeout?: number;
  /** Gives the request up when it is aborted; the promise then fails with the signal's own reason. */
  readonly signal?: AbortSignal;
}

export interface HttpResponse {
  readonly status: number;
  /** By lower-case name. */
  readonly headers: { readonly [name: string]: string };
  readonly body: string;
  /** The words behind the status; HTTP/2 has none. */
  readonly statusText?: string;
  /** The length of the body in bytes, as it was received. */
  readonly size?: number;
}

/**
 * Sends one request. Every status is an answer, not a failure; it fails with an `HttpError` without
 * a status when no answer came. Logging and authorization are wrappers around a client.
 */
export type HttpClient = (request: HttpRequest) => Promise<HttpResponse>;

/** A request that was refused (`status` tells how) or that got no answer (`status` is undefined). */
export class HttpError extends Error {
  override readonly name = "HttpError";
  readonly status: number | undefined;
  /** The service's own word for what was wrong, such as Drive's "storageQuotaExceeded". */
  readonly reason: string | undefined;

  constructor(message: string, options: { status?: number; reason?: string; cause?: unknown } = {}) {
    super(message, { cause: options.cause });
    this.status = options.status;
    this.reason = options.reason;
  }
}

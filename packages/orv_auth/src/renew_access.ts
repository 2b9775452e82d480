import { type HttpClient, HttpError, readJsonObject } from "platform";

export interface RenewedAccess {
  readonly token: string;
  /** What it opens. */
  readonly scopes: readonly string[];
}

/**
 * Asks for a new access token, through the host: for everything that the user has granted, or for the given scopes
 * alone. Undefined when Google no longer honours the sign-in.
 */
export async function renewAccess(
  send: HttpClient,
  refreshToken: string,
  scope?: string,
): Promise<RenewedAccess | undefined> {
  const form = { grant_type: "refresh_token", refresh_token: refreshToken, ...(scope && { scope }) };
  const { status, body } = await send({
    method: "POST",
    url: "/google/token",
    headers: { "Content-Type": "application/x-www-form-urlencoded" },
    body: `${new URLSearchParams(form)}`,
  });
  const answer = readJsonObject(body) ?? {};
  if (status === 200 && typeof answer.access_token === "string") {
    return { token: answer.access_token, scopes: `${answer.scope}`.split(" ") };
  }
  if (answer.error === "invalid_grant") return undefined;
  throw new HttpError("The sign-in with Google could not be renewed.", { status, reason: `${answer.error}` });
}

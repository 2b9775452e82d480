import { type HttpClient, HttpError } from "platform";
import { driveScope } from "./google_settings.ts";

export interface RenewedAccess {
  /** Undefined when Drive was not granted. */
  readonly driveToken: string | undefined;
}

/** Asks for a new access token, through the host. Undefined when Google no longer honours the sign-in. */
export async function renewAccess(
  send: HttpClient,
  refreshToken: string,
): Promise<RenewedAccess | undefined> {
  const { status, body } = await send({
    method: "POST",
    url: "/google/token",
    headers: { "Content-Type": "application/x-www-form-urlencoded" },
    body: `${new URLSearchParams({ grant_type: "refresh_token", refresh_token: refreshToken })}`,
  });
  const answer = parsed(body);
  if (status === 200 && typeof answer.access_token === "string") {
    const mayUseDrive = `${answer.scope}`.split(" ").includes(driveScope);
    return { driveToken: mayUseDrive ? answer.access_token : undefined };
  }
  if (answer.error === "invalid_grant") return undefined;
  throw new HttpError("The sign-in with Google could not be renewed.", { status, reason: `${answer.error}` });
}

function parsed(body: string): { readonly [key: string]: unknown } {
  try {
    return JSON.parse(body);
  } catch {
    return {}; // a page of some server in between
  }
}

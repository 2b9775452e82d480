import { type HttpClient, HttpError, type HttpRequest } from "platform";
import { driveScope } from "./google_settings.ts";
import type { OrvAccountInfo } from "./orv_account_info.ts";

/** A token for Drive, and whose Drive that is. */
export interface DriveAccess {
  readonly account: OrvAccountInfo;
  readonly token: string;
}

/** Where a client gets its tokens from, and where it takes refused ones. */
export interface DriveTokens {
  driveAccess(): Promise<DriveAccess | undefined>;
  forgetToken(token: string): Promise<void>;
}

/**
 * Sends requests with the token for Drive, and once more with a new one when Drive no longer takes it.
 * It speaks for one account only, the first one that it meets unless it is told: after another tab has
 * changed the account, the records of one person never go into the Drive of another.
 */
export function authorizedClient(
  tokens: DriveTokens,
  send: HttpClient,
  account?: OrvAccountInfo,
): HttpClient {
  let owner = account;

  async function currentToken(otherwise: string): Promise<string> {
    const access = await tokens.driveAccess();
    if (!access || owner?.isOtherThan(access.account)) throw new HttpError(otherwise, { status: 401 });
    owner = access.account;
    return access.token;
  }

  return async (request) => {
    const token = await currentToken(
      `Not authorized for ${driveScope} (401). Sign in again to reconnect Drive.`,
    );
    const response = await send(withToken(request, token));
    if (response.status !== 401) return response;
    await tokens.forgetToken(token);
    const renewed = await currentToken(
      "Drive authorization expired (401) and could not be renewed without signing in again.",
    );
    return send(withToken(request, renewed));
  };
}

function withToken(request: HttpRequest, token: string): HttpRequest {
  return { ...request, headers: { ...request.headers, Authorization: `Bearer ${token}` } };
}

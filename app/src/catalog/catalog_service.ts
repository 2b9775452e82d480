import type { HttpClient, HttpResponse } from "platform";

/** Where the token comes from that tells the service who asks; `corvaneAuth` is one. */
export interface CatalogAccess {
  /** Undefined when nobody is signed in. */
  accessToken(): Promise<string | undefined>;
  /** Takes back a token that was refused, so that the next one is fresh. */
  forgetAccessToken(token: string): Promise<void>;
}

/** In milliseconds. */
const patience = 30_000;

/** Asks a service of the catalog for something in the user's name; gives nothing when nobody is signed in. */
export async function askService(
  client: HttpClient,
  access: CatalogAccess,
  url: string,
  headers: { readonly [name: string]: string } = {},
): Promise<HttpResponse | undefined> {
  const token = await access.accessToken();
  if (token === undefined) return undefined;
  const response = await client({
    method: "GET",
    url,
    headers: { authorization: `Bearer ${token}`, ...headers },
    timeout: patience,
  });
  if (response.status === 401) await access.forgetAccessToken(token);
  return response;
}

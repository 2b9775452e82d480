import { isIP } from "node:net";
import type { FastifyRequest } from "fastify";
import type { Certificate } from "./certificate.ts";
import { Refusal } from "./refusal.ts";
import { settingsTable } from "./settings.ts";

const unknownName = `This host is not known by that name. If a proxy serves it there, set ${settingsTable.proxyName.name}.`;

/** Who knows the names under which the host is reached, besides plain addresses. */
interface Names {
  readonly certificate: Pick<Certificate, "covers"> | undefined;
  readonly proxyName: string | undefined;
}

/**
 * Gives a check that lets through only what the app's own pages ask. Any page that is open in the user's browser
 * can send something here, and so use the host's secrets; it can even give its own name the host's address, and
 * then counts as the host's. Two things it can't do: choose what the browser writes into `Host` and `Origin`.
 */
export function onlyOwnPages({ certificate, proxyName }: Names): (request: FastifyRequest) => void {
  return ({ method, headers, protocol, socket }) => {
    const { host = "", origin } = headers;
    const name = nameIn(host);
    const isKnown = name === "localhost" || isIP(name) || name === proxyName || certificate?.covers(name);
    if (!name || !isKnown) throw new Refusal(421, unknownName);

    if (method === "GET" || method === "HEAD") return;
    const isOwn = origin === `https://${host}` || origin === `http://${host}`;
    if (!isOwn || (headers["sec-fetch-site"] ?? "same-origin") !== "same-origin")
      throw new Refusal(403, "Only the app's own page may ask this.");
    const isPrivate = origin.startsWith("https:")
      ? protocol === "https" || name === proxyName
      : isThisMachine(name) && isThisMachine(socket.remoteAddress);
    if (!isPrivate) throw new Refusal(403, "From other machines this can be asked over HTTPS only.");
  };
}

/** The name or plain address in `Host`, without the port. */
function nameIn(host: string): string {
  const [, plain, bracketed] = /^(?:([\w.-]+)|\[([\da-f:.]+)\])(?::\d+)?$/i.exec(host) ?? [];
  return (plain ?? bracketed ?? "").toLowerCase();
}

function isThisMachine(address = ""): boolean {
  return /^(localhost|::1|(::ffff:)?127\.[\d.]+)$/.test(address);
}

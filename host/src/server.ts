import type { Socket } from "node:net";
import { join } from "node:path";
import type { Server } from "node:tls";
import fastifyStatic from "@fastify/static";
import fastify, { type FastifyInstance } from "fastify";
import { googleTokens } from "./google_tokens.ts";
import { limits } from "./limits.ts";
import { oneAtATime } from "./one_at_a_time.ts";
import { onlyOwnPages } from "./own_pages.ts";
import { protectiveHeaders } from "./protective_headers.ts";
import { Refusal } from "./refusal.ts";
import { relay } from "./relay.ts";
import { servicesSetUp } from "./relay_services.ts";
import { certificateOf, type Settings, settingsForApp } from "./settings.ts";
import { AtOnce, networkOf, visitorOf } from "./visitors.ts";

const aYear = "public, max-age=31536000, immutable";
const askAgain = "no-cache";

/**
 * The whole host: the built app and its settings. It keeps nothing between two requests. Whoever sends one has
 * `patience` milliseconds to finish it, or else could hold the host's connections for ever.
 */
export function createServer(settings: Settings, patience = limits.requestTime * 1000): FastifyInstance {
  const certificate = certificateOf(settings);
  const times = { headersTimeout: patience, connectionsCheckingInterval: patience / 10 };
  const headers = protectiveHeaders(settings);
  const check = onlyOwnPages({ certificate, proxyName: settings.proxyName });
  const server = fastify({
    ...(certificate
      ? { https: { ...certificate.pair, ...times, handshakeTimeout: patience } }
      : { http: times, https: null }),
    requestTimeout: patience,
    connectionTimeout: 12 * patience, // nothing came or went; the banks may take a minute
    bodyLimit: limits.requestSize,
    logger: { level: "error", serializers: { req: withoutQuery } },
    // An address that can't be read passes by all hooks.
    frameworkErrors: (_error, _request, { raw }) => void raw.writeHead(400, headers).end(),
  });

  if (certificate) {
    const stop = certificate.follow(server.server as unknown as Server, console.log);
    server.addHook("onClose", async () => stop());
  }

  server.addHook("onRequest", oneAtATime());
  server.addHook("onRequest", async (request, reply) => {
    reply.headers(headers);
    check(request);
  });
  leaveOthersTheirs(server, settings.proxyName);

  server.get("/settings.json", async (_request, reply) => {
    reply.header("cache-control", "no-store");
    return { ...settingsForApp(settings), services: servicesSetUp(settings) };
  });

  server.register(googleTokens, settings);
  server.register(relay, settings);

  server.register(fastifyStatic, {
    root: settings.appFolder,
    preCompressed: true,
    cacheControl: false,
    setHeaders(reply, path) {
      const named = path.startsWith(join(settings.appFolder, "assets/")); // by a hash of the content
      reply.header("cache-control", named ? aYear : askAgain);
    },
  });
  return server;
}

/** Refuses whose connections are too many. Those of a proxy are everybody's: there it counts what each of them asks. */
function leaveOthersTheirs(server: FastifyInstance, proxyName: string | undefined): void {
  const connections = new AtOnce(limits.connections);
  if (!proxyName) {
    server.server.on("connection", (socket: Socket) => {
      const end = connections.begin(networkOf(socket.remoteAddress ?? ""));
      if (end) socket.once("close", end);
      else socket.destroy();
    });
    return;
  }
  let hasTold = false;
  server.addHook("onRequest", async (request, reply) => {
    const visitor = visitorOf(request, proxyName);
    if (visitor === undefined && !hasTold)
      server.log.error(
        "The proxy names no visitors in X-Forwarded-For, so one of them can keep out the others.",
      );
    hasTold ||= visitor === undefined;
    const end = connections.begin(visitor);
    if (!end) throw new Refusal(429, "You ask for too much at once. Try again soon.");
    reply.raw.once("close", end);
  });
}

/** A query may carry a code or a token, which no log may keep. */
function withoutQuery({ method, url }: { method: string; url: string }) {
  return { method, path: url.split("?")[0] };
}

import type { Socket } from "node:net";
import { join } from "node:path";
import type { Server } from "node:tls";
import fastifyStatic from "@fastify/static";
import fastify, { type FastifyInstance } from "fastify";
import { googleTokens } from "./google_tokens.ts";
import { oneAtATime } from "./one_at_a_time.ts";
import { onlyOwnPages } from "./own_pages.ts";
import { protectiveHeaders } from "./protective_headers.ts";
import { relay } from "./relay.ts";
import { servicesSetUp } from "./relay_services.ts";
import { certificateOf, type Settings, settingsForApp } from "./settings.ts";
import { AtOnce, networkOf } from "./visitors.ts";

const aYear = "public, max-age=31536000, immutable";
const askAgain = "no-cache";
const connectionsOfOne = 250;

/**
 * The whole host: the built app and its settings. It keeps nothing between two requests. Whoever sends one has
 * `patience` milliseconds to finish it, or else could hold the host's connections for ever.
 */
export function createServer(settings: Settings, patience = 10_000): FastifyInstance {
  const certificate = certificateOf(settings);
  const limits = { headersTimeout: patience, connectionsCheckingInterval: patience / 10 };
  const headers = protectiveHeaders(settings);
  const check = onlyOwnPages({ certificate, proxyName: settings.proxyName });
  const server = fastify({
    ...(certificate
      ? { https: { ...certificate.pair, ...limits, handshakeTimeout: patience } }
      : { http: limits, https: null }),
    requestTimeout: patience,
    connectionTimeout: 12 * patience, // nothing came or went; the banks may take a minute
    bodyLimit: 16 * 2 ** 10,
    logger: { level: "error", serializers: { req: withoutQuery } },
    // An address that can't be read passes by all hooks.
    frameworkErrors: (_error, _request, { raw }) => void raw.writeHead(400, headers).end(),
  });

  if (certificate) {
    const stop = certificate.follow(server.server as unknown as Server, console.log);
    server.addHook("onClose", async () => stop());
  }

  if (!settings.proxyName) leaveOthersTheirs(server.server); // through a proxy all come from one address
  server.addHook("onRequest", oneAtATime());
  server.addHook("onRequest", async (request, reply) => {
    reply.headers(headers);
    check(request);
  });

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

/** Hangs up on whose connections are more than those of all browsers of a large house. */
function leaveOthersTheirs(server: FastifyInstance["server"]): void {
  const connections = new AtOnce({ all: Number.POSITIVE_INFINITY, each: connectionsOfOne });
  server.on("connection", (socket: Socket) => {
    const end = connections.begin(networkOf(socket.remoteAddress ?? ""));
    if (end) socket.once("close", end);
    else socket.destroy();
  });
}

/** A query may carry a code or a token, which no log may keep. */
function withoutQuery({ method, url }: { method: string; url: string }) {
  return { method, path: url.split("?")[0] };
}

import { join } from "node:path";
import fastifyStatic from "@fastify/static";
import fastify, { type FastifyInstance, type FastifyRequest } from "fastify";
import { googleTokens } from "./google_tokens.ts";
import { protectiveHeaders } from "./protective_headers.ts";
import { type Settings, settingsForApp } from "./settings.ts";

const aYear = "public, max-age=31536000, immutable";
const askAgain = "no-cache";

/** The whole host: the built app and its settings. It keeps nothing between two requests. */
export function createServer(settings: Settings): FastifyInstance {
  const { certificate, key } = settings;
  const headers = protectiveHeaders(settings);
  const server = fastify({
    https: certificate && key ? { cert: certificate, key } : null,
    logger: { level: "error", serializers: { req: withoutQuery } },
    // An address that can't be read passes by all hooks.
    frameworkErrors: (_error, _request, { raw }) => void raw.writeHead(400, headers).end(),
  });

  server.addHook("onRequest", async (request, reply) => {
    reply.headers(headers);
    if (isFromOtherSite(request))
      return reply.code(403).send({ error: "Only the app's own page may ask this" });
  });

  server.get("/settings.json", async (_request, reply) => {
    reply.header("cache-control", "no-store");
    return settingsForApp(settings);
  });

  server.register(googleTokens, settings);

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

/** Any page that is open in the user's browser can send something here, and so use the host's secrets. */
function isFromOtherSite({ method, headers }: FastifyRequest): boolean {
  return method !== "GET" && (headers["sec-fetch-site"] ?? "same-origin") !== "same-origin";
}

/** A query may carry a code or a token, which no log may keep. */
function withoutQuery({ method, url }: { method: string; url: string }) {
  return { method, path: url.split("?")[0] };
}

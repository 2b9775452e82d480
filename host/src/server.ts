import { join } from "node:path";
import fastifyStatic from "@fastify/static";
import fastify, { type FastifyInstance } from "fastify";
import { googleTokens } from "./google_tokens.ts";
import { protectiveHeaders } from "./protective_headers.ts";
import { type Settings, settingsForApp } from "./settings.ts";

const aYear = "public, max-age=31536000, immutable";
const askAgain = "no-cache";

/** The whole host: the built app and its settings. It keeps nothing between two requests. */
export function createServer(settings: Settings): FastifyInstance {
  const { certificate, key } = settings;
  const server = fastify({
    https: certificate && key ? { cert: certificate, key } : null,
    logger: { level: "error", serializers: { req: withoutQuery } },
  });

  const headers = protectiveHeaders(settings);
  server.addHook("onRequest", async (_request, reply) => {
    reply.headers(headers);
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

/** A query may carry a code or a token, which no log may keep. */
function withoutQuery({ method, url }: { method: string; url: string }) {
  return { method, path: url.split("?")[0] };
}

import type { Socket } from "node:net";
import type { FastifyReply, FastifyRequest } from "fastify";

/**
 * Hangs up on who asks again on a line before the answer is there, which no browser does: answers that queue behind
 * another one never hear that the line was closed, and would keep their files open for ever.
 */
export function oneAtATime(): (request: FastifyRequest, reply: FastifyReply) => Promise<void> {
  const busy = new WeakSet<Socket>();
  return async ({ socket }, reply) => {
    if (busy.has(socket)) {
      reply.hijack();
      socket.destroy();
      return;
    }
    busy.add(socket);
    reply.raw.once("close", () => busy.delete(socket));
  };
}

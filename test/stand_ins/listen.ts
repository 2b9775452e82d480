import type { AddressInfo } from "node:net";
import type { FastifyInstance } from "fastify";

/** Lets a stand-in answer on this machine; port 0 is any free one. Gives the address. */
export async function listen(server: FastifyInstance, port = 0): Promise<string> {
  await server.listen({ port, host: "localhost" });
  return `http://localhost:${(server.server.address() as AddressInfo).port}`;
}

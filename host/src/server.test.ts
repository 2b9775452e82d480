import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { createServer } from "./server.ts";
import { readSettings } from "./settings.ts";

const files = { "index.html": "page", "index.html.br": "small", "assets/index-a1b2.js": "code" };

function serveFiles() {
  const folder = mkdtempSync(join(tmpdir(), "corvane-"));
  mkdirSync(join(folder, "assets"));
  for (const [name, content] of Object.entries(files)) writeFileSync(join(folder, name), content);
  const server = createServer(readSettings({ CORVANE_APP_FOLDER: folder }));
  onTestFinished(async () => {
    await server.close();
    rmSync(folder, { recursive: true });
  });
  return server;
}

test.each([
  { url: "/", status: 200, cached: "no-cache", body: "small" },
  { url: "/assets/index-a1b2.js", status: 200, cached: "public, max-age=31536000, immutable", body: "code" },
  { url: "/settings.json", status: 200, cached: "no-store" },
  { url: "/..%2fpackage.json", status: 404 },
  { url: "/no/where", status: 404 },
  { url: "/%zz", status: 400 },
])("$url is answered with $status, protected and cached as it should be", async (expected) => {
  const answer = await serveFiles().inject({ url: expected.url, headers: { "accept-encoding": "br" } });
  expect(answer.statusCode).toBe(expected.status);
  expect(answer.headers["cache-control"]).toBe(expected.cached);
  expect(answer.headers["content-security-policy"]).toContain("script-src 'self';");
  if (expected.body) expect(answer.body).toBe(expected.body);
});

test("pages of other sites can send the host nothing", async () => {
  const send = (site: string) =>
    serveFiles().inject({ method: "POST", url: "/google/token", headers: { "sec-fetch-site": site } });
  expect((await send("cross-site")).statusCode).toBe(403);
  expect((await send("same-site")).statusCode).toBe(403); // another program on this machine
  expect((await send("same-origin")).statusCode).toBe(404); // allowed, though there is no Google here
});

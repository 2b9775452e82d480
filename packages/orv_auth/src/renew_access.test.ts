import { expect, test } from "vitest";
import { driveScope } from "./google_settings.ts";
import { renewAccess } from "./renew_access.ts";

const renewed = (status: number, body: string) =>
  renewAccess(async () => ({ status, statusText: "", headers: {}, body, size: 0 }), "1//a");

test.each([
  ["openid", undefined],
  [`openid ${driveScope}`, "ya29.a"],
])("a renewal for the scopes %j opens Drive with %s", async (scope, driveToken) => {
  expect(await renewed(200, JSON.stringify({ access_token: "ya29.a", scope }))).toEqual({ driveToken });
});

test("only Google's own refusal ends a sign-in", async () => {
  expect(await renewed(400, '{"error":"invalid_grant"}')).toBeUndefined();
  for (const [status, body] of [
    [502, '{"error":"temporarily_unavailable"}'],
    [503, "<html>busy</html>"],
    [200, "<html>Sign in to this hotel's network</html>"],
  ] as const) {
    await expect(renewed(status, body)).rejects.toMatchObject({ name: "HttpError", status });
  }
});

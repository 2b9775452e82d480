import { expect, test } from "vitest";
import { startHost } from "./harness.ts";

test("a port that is taken stops the start with a sentence that names the setting", async () => {
  const { port } = new URL(await startHost());
  await expect(startHost({ CORVANE_PORT: port })).rejects.toThrow("CORVANE_PORT is taken");
});

import { expect, test } from "vitest";
import { openDevice, startHost } from "./harness.ts";

test("the app opens, can be installed, and opens again without a network", async () => {
  const phone = await openDevice(await startHost(), "phone", [/net::ERR_/]);
  const page = await phone.newPage();
  await page.goto("/");
  const heading = page.getByRole("heading", { name: "Corvane" });
  await heading.waitFor();

  const devtools = await phone.newCDPSession(page);
  const { installabilityErrors } = await devtools.send("Page.getInstallabilityErrors");
  expect(installabilityErrors.map((error) => error.errorId)).toEqual(["in-incognito"]); // as every test is

  await page.evaluate(() => navigator.serviceWorker.ready);
  await phone.setOffline(true);
  await page.reload();
  await heading.waitFor();
  const settings = await page.evaluate(() => fetch("/settings.json").catch(() => "no answer"));
  expect(settings).toBe("no answer");
});

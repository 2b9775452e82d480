import type { Page } from "playwright-core";
import { filesLoadedBy, openDevice, startHost } from "../test/journeys/harness.ts";
import { measure, medianOf, timeOf } from "./measure.ts";
import { slowDown, speeds } from "./shell.ts";

measure("Size of the first load, compressed", "kB", 300, async () => {
  const page = await newPage(await startHost());
  await openFirstScreen(page);
  await page.waitForLoadState("networkidle");
  const files = await filesLoadedBy(page);
  return files.reduce((sum, { size }) => sum + size, 0) / 1000;
});

for (const [where, rate] of speeds) {
  measure(`Time to the first usable screen, ${where}`, "ms", rate === 1 ? 600 : 2000, async () => {
    const host = await startHost();
    return medianOf(7, async () => {
      const page = await newPage(host, rate);
      return timeOf(() => openFirstScreen(page));
    });
  });
}

/** On a device that has never seen the app. */
async function newPage(host: string, rate = 1): Promise<Page> {
  const phone = await openDevice(host, "phone");
  const page = await phone.newPage();
  await slowDown(page, rate);
  return page;
}

/** Until there is something to tap, and the app would answer. */
async function openFirstScreen(page: Page): Promise<void> {
  await page.goto("/", { waitUntil: "commit" });
  await page.getByRole("button").first().waitFor();
  await page.evaluate(() => "here I am");
}

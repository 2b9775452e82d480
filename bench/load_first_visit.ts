import type { Page } from "playwright-core";
import { openDevice, startHost } from "../test/journeys/harness.ts";
import { measure, medianOf, timeOf } from "./measure.ts";

measure("Size of the first load, compressed", "kB", 300, async () => {
  const page = await newPage(await startHost());
  await openFirstScreen(page);
  await page.waitForLoadState("networkidle");
  const sizes = await page.evaluate(() =>
    performance.getEntries().map((entry) => (entry as PerformanceResourceTiming).transferSize ?? 0),
  );
  return sizes.reduce((sum, size) => sum + size) / 1000;
});

for (const [where, slowdown, aim] of [
  ["here", 1, 600],
  ["at a quarter of the processor", 4, 2000],
] as const) {
  measure(`Time to the first usable screen, ${where}`, "ms", aim, async () => {
    const host = await startHost();
    return medianOf(7, async () => {
      const page = await newPage(host, slowdown);
      return timeOf(() => openFirstScreen(page));
    });
  });
}

/** On a device that has never seen the app. */
async function newPage(host: string, slowdown = 1): Promise<Page> {
  const phone = await openDevice(host, "phone");
  const page = await phone.newPage();
  const devtools = await phone.newCDPSession(page);
  await devtools.send("Emulation.setCPUThrottlingRate", { rate: slowdown });
  return page;
}

/** Until there is something to tap, and the app would answer. */
async function openFirstScreen(page: Page): Promise<void> {
  await page.goto("/", { waitUntil: "commit" });
  await page.getByRole("button").first().waitFor();
  await page.evaluate(() => "here I am");
}

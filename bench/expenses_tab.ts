import type { Page } from "playwright-core";
import { measure, medianOf } from "./measure.ts";
import { openFilledApp, slowDown, speeds, timeOfTap } from "./shell.ts";

const openExpenses = (page: Page) =>
  timeOfTap(page, "Expenses", 'section[aria-label="Expenses"]:not([style*="none"]) article');

for (const [where, rate] of speeds) {
  measure(`Opening 2,000 services and their payments, ${where}`, "ms", 100 * rate, async () => {
    const page = await openFilledApp();
    await slowDown(page, rate);
    return medianOf(7, async () => {
      await page.reload();
      await page.getByRole("navigation").waitFor();
      return openExpenses(page);
    });
  });

  measure(`A letter typed into the editor of a payment for 20 of them, ${where}`, "ms", 16, async () => {
    const page = await openFilledApp();
    await openExpenses(page);
    await page.getByRole("button", { name: "Pay Clinic 9", exact: true }).tap();
    const notes = page.getByLabel("Notes", { exact: true });
    await notes.waitFor();
    await slowDown(page, rate);
    return medianOf(21, async () => {
      await page.waitForTimeout(50); // so that the last letter's frame is drawn
      const time = page.evaluate(timeOfNextLetter);
      await notes.press("a");
      return time;
    });
  });
}

/** Runs in the page: from the key until the page is drawn anew and laid out, without the wait for the screen's frame. */
function timeOfNextLetter(): Promise<number> {
  return new Promise((resolve) => {
    const measureLetter = () => {
      const start = performance.now();
      // React draws before the event is over, and what it puts off comes in tasks right after.
      setTimeout(() => {
        document.body.getBoundingClientRect();
        resolve(performance.now() - start);
      });
    };
    addEventListener("beforeinput", measureLetter, { once: true, capture: true });
  });
}

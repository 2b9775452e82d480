import type { Locator, Page } from "playwright-core";
import { build, type Rolldown } from "vite";
import { openDevice, startHost } from "../test/journeys/harness.ts";

/** This machine's speed, and that of a middling phone. */
export const speeds = [
  ["at full speed", 1],
  ["at a quarter of it", 4],
] as const;

/** The app on a phone, with 5,000 records in its store. */
export async function openFilledApp(): Promise<Page> {
  const phone = await openDevice(await startHost(), "phone");
  const page = await phone.newPage();
  await page.goto("/");
  const start = page.getByRole("button", { name: "Continue offline" });
  await start.waitFor();
  await page.evaluate(await fillScript());
  await start.tap();
  await page.getByRole("navigation").waitFor();
  return page;
}

async function fillScript(): Promise<string> {
  const built = await build({
    configFile: false,
    logLevel: "warn",
    build: { write: false, lib: { entry: "bench/fill.ts", formats: ["iife"], name: "fill" } },
  });
  const [script] = built as Rolldown.RolldownOutput[];
  return `${script!.output[0].code}; fill()`;
}

export async function slowDown(page: Page, rate: number): Promise<void> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send("Emulation.setCPUThrottlingRate", { rate });
}

/**
 * Milliseconds from a tap on the button until a frame is drawn in which the page has what the selector names. The wait for the
 * screen's next frame is left out: it is the same for fast and slow work, and would hide a good part of both.
 */
export async function timeOfTap(page: Page, button: string | Locator, selector: string): Promise<number> {
  await page.waitForTimeout(100); // nobody taps faster, and the last tap may have left work
  const time = page.evaluate(timeUntilDrawn, selector);
  await (typeof button === "string" ? page.getByRole("button", { name: button, exact: true }) : button).tap();
  await page.locator(selector).first().waitFor();
  return time;
}

/** Runs in the page. */
function timeUntilDrawn(selector: string): Promise<number> {
  const frame = 1000 / 60;
  return new Promise((resolve) => {
    const onClick = () => {
      const start = performance.now();
      const observer = new MutationObserver(() => {
        if (!document.querySelector(selector)) return;
        observer.disconnect();
        const ready = performance.now();
        requestAnimationFrame(() => {
          const wait = Math.min(performance.now() - ready, frame);
          const { port1, port2 } = new MessageChannel(); // heard after the frame's layout and painting
          port1.onmessage = () => resolve(performance.now() - start - wait);
          port2.postMessage("drawn");
        });
      });
      observer.observe(document, { subtree: true, childList: true, attributes: true });
    };
    addEventListener("click", onClick, { once: true, capture: true });
  });
}

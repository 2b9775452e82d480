import type { Locator, Page } from "playwright-core";
import { build, type Rolldown } from "vite";
import { openDevice, startHost } from "../test/journeys/harness.ts";

/** This machine's speed, and that of a middling phone. */
export const speeds = [
  ["at full speed", 1],
  ["at a quarter of it", 4],
] as const;

/** The app on a phone, with 5,000 records in its store, or what another file puts in place before it is opened. */
export async function openFilledApp(fill = "bench/fill.ts"): Promise<Page> {
  const phone = await openDevice(await startHost(), "phone");
  const page = await phone.newPage();
  await page.goto("/");
  const start = page.getByRole("button", { name: "Continue offline" });
  await start.waitFor();
  await page.evaluate(await fillScript(fill));
  await start.tap();
  await page.getByRole("navigation").waitFor();
  return page;
}

async function fillScript(entry: string): Promise<string> {
  const built = await build({
    configFile: false,
    logLevel: "warn",
    define: { "process.env.NODE_ENV": '"production"' },
    build: { write: false, lib: { entry, formats: ["iife"], name: "fill" } },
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
 * screen's next frame is left out: it is the same for fast and slow work, and would hide a good part of both. With a
 * `text`, what the selector names has to begin with it.
 */
export async function timeOfTap(
  page: Page,
  button: string | Locator,
  selector: string,
  text = "",
): Promise<number> {
  await page.waitForTimeout(100); // nobody taps faster, and the last tap may have left work
  const time = page.evaluate(timeUntilDrawn, { selector, text });
  await (typeof button === "string" ? page.getByRole("button", { name: button, exact: true }) : button).tap();
  await page.locator(selector).first().waitFor();
  return time;
}

/** Runs in the page. */
function timeUntilDrawn({ selector, text }: { selector: string; text: string }): Promise<number> {
  const frame = 1000 / 60;
  return new Promise((resolve) => {
    const onClick = () => {
      const start = performance.now();
      const observer = new MutationObserver(() => {
        const found = [...document.querySelectorAll(selector)];
        if (!found.some(({ textContent }) => textContent.startsWith(text))) return;
        observer.disconnect();
        const ready = performance.now();
        requestAnimationFrame(() => {
          const wait = Math.min(performance.now() - ready, frame);
          const { port1, port2 } = new MessageChannel(); // heard after the frame's layout and painting
          port1.onmessage = () => resolve(performance.now() - start - wait);
          port2.postMessage("drawn");
        });
      });
      const changes = { childList: true, attributes: true, characterData: true };
      observer.observe(document, { subtree: true, ...changes });
    };
    addEventListener("click", onClick, { once: true, capture: true });
  });
}

/** Milliseconds from a key until the page is drawn anew and laid out, without the wait for the screen's frame. */
export async function timeOfLetter(field: Locator): Promise<number> {
  const page = field.page();
  await page.waitForTimeout(50); // so that the last letter's frame is drawn
  const time = page.evaluate(timeOfNextLetter);
  await field.press("a");
  return time;
}

/** Runs in the page. */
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

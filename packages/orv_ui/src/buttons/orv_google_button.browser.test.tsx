import { afterEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { show } from "../gallery/show.tsx";
import { OrvGoogleButton } from "./orv_google_button.tsx";

afterEach(() => {
  document.documentElement.style.fontSize = "";
});

test("the button grows with large text on a phone", async () => {
  show(
    <div style={{ width: 285 }}>
      <OrvGoogleButton onPressed={() => {}} />
    </div>,
  );
  const button = await page.getByRole("button").findElement();
  expect(button.clientHeight).toBe(42);
  document.documentElement.style.fontSize = "200%";
  expect(button.scrollHeight).toBe(button.clientHeight);
  expect(button.clientHeight).toBeGreaterThan(60);
});

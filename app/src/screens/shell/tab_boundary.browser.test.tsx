import { show } from "orv_ui/testing";
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { TabBoundary } from "./tab_boundary.tsx";

test("a tab that fails to draw says why, leaves the others alone, and can be tried again", async () => {
  vi.spyOn(console, "error").mockImplementation(() => {});
  let isBroken = true;
  const Broken = () => {
    if (isBroken) throw new Error("No such card.");
    return <p>Cards</p>;
  };
  show(
    <>
      <TabBoundary>
        <Broken />
      </TabBoundary>
      <p>Travel</p>
    </>,
  );
  await expect.element(page.getByText("No such card.")).toBeVisible();
  await expect.element(page.getByText("Travel")).toBeVisible();
  isBroken = false;
  await page.getByRole("button", { name: "Try again" }).click();
  await expect.element(page.getByText("Cards")).toBeVisible();
  vi.restoreAllMocks();
});

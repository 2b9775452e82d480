import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { OrvIconButton } from "../buttons/orv_icon_button.tsx";
import { OrvVersionTag } from "../buttons/orv_version_tag.tsx";
import { show } from "../gallery/show.tsx";

test("the name of a button is out of the way after a click, until the mouse comes back", async () => {
  show(<OrvIconButton icon="✓" label="Clear" onTap={() => {}} />);
  const button = page.getByRole("button");
  const name = page.getByRole("tooltip");

  await button.hover();
  await expect.element(name).toBeVisible();
  await button.click();
  await expect.element(name).not.toBeInTheDocument();
  await userEvent.unhover(button);
  await button.hover();
  await expect.element(name).toBeVisible();
});

test("a tap on the version tells when it was released", async () => {
  show(<OrvVersionTag version="1.2" released="yesterday" />);
  await page.getByRole("button").click();
  await expect.element(page.getByText("Released yesterday")).toBeVisible();
});

import { StrictMode } from "react";
import { createRoot, type Root } from "react-dom/client";
import { afterEach, beforeEach, expect, test } from "vitest";
import { page } from "vitest/browser";
import { layers, openDialog } from "./layers.ts";
import { OrvLayers } from "./orv_layers.tsx";
import { useLayer } from "./use_layer.ts";

let root: Root;

beforeEach(() => {
  root = createRoot(document.body.appendChild(document.createElement("div")));
  root.render(
    <StrictMode>
      <OrvLayers>The app</OrvLayers>
    </StrictMode>,
  );
});

afterEach(async () => {
  for (const layer of layers.all) layers.close(layer);
  await expect.poll(() => layers.all.length).toBe(0);
  root.unmount();
});

function Choice() {
  const { close, titleId } = useLayer<string>();
  return (
    <>
      <h2 id={titleId}>Choose a drink</h2>
      <button type="button" onClick={() => close("tea")}>
        Tea
      </button>
    </>
  );
}

test("a dialog hands its answer to whoever opened it", async () => {
  const answer = openDialog<string>(<Choice />);
  await page.getByRole("dialog", { name: "Choose a drink" }).getByText("Tea").click();
  expect(await answer).toBe("tea");
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument();
});

import { beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { show } from "../gallery/show.tsx";
import { OrvRow } from "../rows/orv_row.tsx";
import { OrvTile } from "../tiles/orv_tile.tsx";
import { OrvSummary } from "./orv_summary.tsx";

const open = vi.fn();
const pin = vi.fn();
beforeEach(() => vi.clearAllMocks());
const star = (
  <button type="button" onClick={pin}>
    Pin
  </button>
);

test.each([
  ["row", <OrvRow key="row" title="Gold" detail="Free" end={star} onTap={open} />],
  ["tile", <OrvTile key="tile" title="Gold" detail="Free" end={star} onTap={open} />],
])("a %s is one large button, but for the buttons in it", async (_, part) => {
  show(part);
  await page.getByText("Free").click();
  expect(open).toHaveBeenCalledTimes(1);
  await page.getByRole("button", { name: "Gold" }).click();
  expect(open).toHaveBeenCalledTimes(2);
  await userEvent.keyboard("{Enter}");
  expect(open).toHaveBeenCalledTimes(3);
  await page.getByRole("button", { name: "Pin" }).click();
  expect(open).toHaveBeenCalledTimes(3);
  expect(pin).toHaveBeenCalledTimes(1);
});

test("a summary alone in its panel is shown whole, and leaves a list below it half of the height", async () => {
  const summary = (
    <OrvSummary figure="$412" line="12 services" folds={false}>
      <div style={{ height: 500 }} />
    </OrvSummary>
  );
  const panel = { display: "flex", flexDirection: "column", height: 600 } as const;
  show(
    <>
      <div style={panel}>{summary}</div>
      <div style={panel}>
        {summary}
        <div>The list</div>
      </div>
    </>,
  );
  await expect.element(page.getByText("The list")).toBeInTheDocument();
  const [alone, above] = document.querySelectorAll("section");
  expect(alone!.clientHeight).toBeGreaterThan(500);
  expect(above!.clientHeight).toBeLessThanOrEqual(300);
});

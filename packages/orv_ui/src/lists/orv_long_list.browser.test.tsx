import { expect, test } from "vitest";
import { page } from "vitest/browser";
import { show } from "../gallery/show.tsx";
import { OrvLongList } from "./orv_long_list.tsx";

const names = Array.from({ length: 100 }, (_, i) => `Row ${i + 1}`);

test("all rows in view are drawn, also over the room that the scroller has at its end", async () => {
  show(
    <div style={{ height: 500, boxSizing: "border-box", overflow: "auto", paddingBottom: 150 }}>
      <div style={{ height: 100 }} />
      <OrvLongList items={names}>
        {(name) => (
          <div key={name} style={{ height: 30 }}>
            {name}
          </div>
        )}
      </OrvLongList>
    </div>,
  );
  await expect.element(page.getByText("Row 13", { exact: true })).toBeInTheDocument();
});

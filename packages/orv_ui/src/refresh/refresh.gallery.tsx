import Button from "@mui/material/Button";
import { Specimen } from "../gallery/specimen.tsx";
import { openPage } from "../layers/layers.ts";
import { OrvPage } from "../layout/orv_page.tsx";
import { OrvRow } from "../rows/orv_row.tsx";

const rows = Array.from({ length: 30 }, (_, i) => (
  // biome-ignore lint/suspicious/noArrayIndexKey: they all stay
  <OrvRow key={i} title={`Transaction ${i + 1}`} amount="$12.00" />
));
const later = () => new Promise((resolve) => setTimeout(resolve, 1500));

export default function Refresh() {
  return (
    <Specimen name="A page to refresh">
      <Button
        onClick={() =>
          openPage(
            <OrvPage title="Transactions" onRefresh={later}>
              {rows}
            </OrvPage>,
          )
        }
      >
        Open
      </Button>
    </Specimen>
  );
}

import Button from "@mui/material/Button";
import { examplePdf, Specimen } from "orv_ui/gallery";
import { showPdf } from "./pdf_view.tsx";

const open = (bytes: Uint8Array<ArrayBuffer>) =>
  showPdf({
    title: "Tax workbook of the year 2025, with every form and worksheet",
    fileName: "2025.pdf",
    bytes,
  });

export default function PdfView() {
  return (
    <Specimen name="A PDF as a page of its own">
      <Button onClick={() => open(examplePdf(["First page", "Second page", "Third page"]))}>Open</Button>
      <Button onClick={() => open(new TextEncoder().encode("no PDF"))}>Open a broken one</Button>
    </Specimen>
  );
}

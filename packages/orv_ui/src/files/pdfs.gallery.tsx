import { Specimen } from "../gallery/specimen.tsx";
import { examplePdf } from "./example_pdf.ts";
import { OrvPdf } from "./orv_pdf.tsx";

const pages = examplePdf(Array.from({ length: 40 }, (_, i) => `Page ${i + 1} of the tax workbook`));
const broken = new TextEncoder().encode("no PDF");

export default function Pdfs() {
  return (
    <>
      <Specimen name="A PDF" wide>
        <div style={{ height: 500, overflow: "auto" }}>
          <OrvPdf bytes={pages} unreadable={null} />
        </div>
      </Specimen>
      <Specimen name="Unreadable">
        <OrvPdf bytes={broken} unreadable={<p>This PDF can't be shown</p>} />
      </Specimen>
    </>
  );
}

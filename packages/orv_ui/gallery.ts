export { examplePdf } from "./src/files/example_pdf.ts";
export { Specimen } from "./src/gallery/specimen.tsx";

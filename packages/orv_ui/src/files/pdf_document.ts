import { GlobalWorkerOptions, getDocument, type PDFDocumentProxy } from "pdfjs-dist/legacy/build/pdf.mjs";
import workerUrl from "pdfjs-dist/legacy/build/pdf.worker.min.mjs?url";
import dingbatsUrl from "pdfjs-dist/standard_fonts/FoxitDingbats.pfb?url";
import symbolUrl from "pdfjs-dist/standard_fonts/FoxitSymbol.pfb?url";
import type { TextContent } from "pdfjs-dist/types/src/display/api";
import jpegUrl from "pdfjs-dist/wasm/openjpeg_nowasm_fallback.js?url";

GlobalWorkerOptions.workerSrc = workerUrl;

/** The two fonts that a PDF may use without bringing them and that a device may not have: the ticks of forms are drawn with one. */
const fontUrls: { readonly [file: string]: string } = {
  "FoxitDingbats.pfb": dingbatsUrl,
  "FoxitSymbol.pfb": symbolUrl,
};

class FontFiles {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const url = fontUrls[filename];
    if (!url) throw new Error(`${filename} is not part of the app`);
    return new Uint8Array(await (await fetch(url)).arrayBuffer());
  }
}

/** Reads a PDF. Nothing in it is run, and the app's policy lets the library make neither code nor WebAssembly. */
export async function openPdf(bytes: Uint8Array): Promise<PdfDocument> {
  const task = getDocument({
    data: bytes.slice(), // the library takes its array away
    isEvalSupported: false,
    useWasm: false,
    wasmUrl: `${jpegUrl}#/`, // the library puts the name of the file behind it
    BinaryDataFactory: FontFiles,
  });
  return new PdfDocument(await task.promise);
}

export class PdfDocument {
  readonly #document: PDFDocumentProxy;

  constructor(document: PDFDocumentProxy) {
    this.#document = document;
  }

  get pageCount(): number {
    return this.#document.numPages;
  }

  /** The height of a page for a width of 1. */
  async shapeOf(page: number): Promise<number> {
    const { width, height } = (await this.#document.getPage(page)).getViewport({ scale: 1 });
    return height / width;
  }

  async textOf(page: number): Promise<string> {
    // The library's own `getTextContent` goes through the stream in a way that Safari doesn't know.
    const parts = (await this.#document.getPage(page)).streamTextContent().getReader();
    let text = "";
    for (let part = await parts.read(); !part.done; part = await parts.read()) {
      const { items }: TextContent = part.value;
      for (const item of items) if ("str" in item) text += item.str + (item.hasEOL ? "\n" : "");
    }
    return text;
  }

  /** Draws a page as wide as `width` device pixels. Aborting stops the work, and then nothing fails. */
  async draw(page: number, canvas: HTMLCanvasElement, width: number, signal?: AbortSignal): Promise<void> {
    const proxy = await this.#document.getPage(page);
    if (signal?.aborted) return;
    const viewport = proxy.getViewport({ scale: width / proxy.getViewport({ scale: 1 }).width });
    canvas.width = Math.round(viewport.width);
    canvas.height = Math.round(viewport.height);
    const task = proxy.render({ canvas, viewport });
    signal?.addEventListener("abort", () => task.cancel());
    await task.promise.catch((error) => {
      if (!signal?.aborted) throw error;
    });
  }

  close(): void {
    this.#document.loadingTask.destroy();
  }
}

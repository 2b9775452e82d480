import { ChangeNotifier } from "platform";
import type { ReactNode } from "react";
import { Layer, type LayerKind, type SheetOptions } from "./layer.ts";

/** The pages, dialogs and sheets over the app, the oldest first. */
export class Layers extends ChangeNotifier {
  #all: readonly Layer[] = [];

  /** Also those that are still on their way out. */
  get all(): readonly Layer[] {
    return this.#all;
  }

  /** How many are open. Whoever wants to reload the app waits until there are none. */
  get count(): number {
    return this.#all.filter((layer) => layer.isOpen).length;
  }

  get top(): Layer | undefined {
    return this.#all.findLast((layer) => layer.isOpen);
  }

  open(kind: LayerKind, content: ReactNode, options?: SheetOptions): Layer {
    const layer = new Layer(kind, content, options);
    this.#all = [...this.#all, layer];
    this.notify();
    return layer;
  }

  /** Closes the layer without asking. */
  close(layer: Layer, answer?: unknown): void {
    if (!layer.isOpen) return;
    layer.end(answer);
    this.notify();
  }

  /** What Back, Escape and a tap beside a dialog do: closes the layer, after its question where it has something to lose. */
  leave(layer: Layer): void {
    if (layer !== this.top) return;
    if (layer.guard?.hasChanges()) {
      const question = this.open("question", layer.guard.question);
      question.answer.then((mayLeave) => {
        if (mayLeave === true) this.close(layer);
      });
    } else this.close(layer);
  }

  /** Forgets a layer that has left the screen. */
  remove(layer: Layer): void {
    this.#all = this.#all.filter((other) => other !== layer);
    this.notify();
  }
}

export const layers = new Layers();

/** Shows a page over everything. The promise gives what it is closed with, nothing when it is left. */
export function openPage<T>(page: ReactNode): Promise<T | undefined> {
  return layers.open("page", page).answer as Promise<T | undefined>;
}

/** Shows a dialog, such as an `OrvDialog`. The promise gives what it is closed with, nothing when it is dismissed. */
export function openDialog<T>(dialog: ReactNode): Promise<T | undefined> {
  return layers.open("dialog", dialog).answer as Promise<T | undefined>;
}

/** Shows a sheet at the bottom edge. The promise gives what it is closed with, nothing when it is dismissed. */
export function showOrvSheet<T>(sheet: ReactNode, options?: SheetOptions): Promise<T | undefined> {
  return layers.open("sheet", sheet, options).answer as Promise<T | undefined>;
}

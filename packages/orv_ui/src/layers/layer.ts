import type { ReactNode } from "react";

/** How a layer lies over what was there before it. */
export type LayerKind = "page" | "dialog" | "sheet" | "question";

/** Keeps a layer from being left while it has something to lose. */
export interface LeaveGuard {
  readonly hasChanges: () => boolean;
  /** The dialog that is shown then; the layer is left only when it answers `true`. */
  readonly question: ReactNode;
}

export interface SheetOptions {
  /** The most of the window's height that the sheet may take, as a share of 1. It is as high as its content otherwise. */
  readonly maxHeight?: number;
}

let lastId = 0;

/** One page, dialog or sheet that is open, or on its way out. */
export class Layer {
  readonly id = ++lastId;
  readonly titleId = `orv-layer-${this.id}`;
  readonly kind: LayerKind;
  readonly content: ReactNode;
  readonly options: SheetOptions;
  readonly answer: Promise<unknown>;
  isOpen = true;
  guard: LeaveGuard | undefined;
  #resolve: (answer: unknown) => void = () => {};

  constructor(kind: LayerKind, content: ReactNode, options: SheetOptions = {}) {
    this.kind = kind;
    this.content = content;
    this.options = options;
    this.answer = new Promise((resolve) => {
      this.#resolve = resolve;
    });
  }

  /** Only `Layers` calls this. */
  end(answer: unknown): void {
    this.isOpen = false;
    this.#resolve(answer);
  }
}

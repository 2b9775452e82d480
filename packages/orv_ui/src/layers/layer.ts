import { ValueNotifier } from "platform";
import type { ReactElement, ReactNode } from "react";

/** How a layer lies over what was there before it. A popup, such as a menu, is drawn by whoever opened it. */
export type LayerKind = "page" | "dialog" | "sheet" | "question" | "popup";

/**
 * Says whether a layer may be left now: yes, no (its changes are just being saved), or by way of a question,
 * a dialog that answers `true` to leave.
 */
export type LeaveCheck = () => boolean | ReactElement;

export interface SheetOptions {
  /** The share of the window's height that the sheet may take, 0.9 unless given. It is as high as its content otherwise. */
  readonly maxHeight?: number;
  /** Comes from the side, as high as the window: for what changes the list that it lies over. */
  readonly atSide?: boolean;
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
  /** While it is written or on its way out it stays as it was, whatever the write has changed. */
  readonly isStill = new ValueNotifier(false);
  check: LeaveCheck | undefined;
  question: Layer | undefined;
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
    this.isStill.value = true;
    this.#resolve(answer);
  }
}

import { createContext, useContext, useLayoutEffect } from "react";
import type { Layer, LeaveCheck } from "./layer.ts";
import { layers } from "./layers.ts";

export const LayerContext = createContext<Layer | undefined>(undefined);

export interface LayerHandle<T> {
  /** Closes the layer and hands `answer` to whoever opened it. */
  close(answer?: T): void;
  /** Closes the layer as Back does: it asks first where there is something to lose. */
  leave(): void;
  /** Whether the layer stays as it is, whatever changes meanwhile. */
  standStill(isStill: boolean): void;
  /** The heading that names the layer to a screen reader carries this id. */
  readonly titleId: string | undefined;
}

/** The page, dialog or sheet around the component. Outside of one there is nothing to close. */
export function useLayer<T = unknown>(): LayerHandle<T> {
  const layer = useContext(LayerContext);
  return {
    close: (answer) => layer && layers.close(layer, answer),
    leave: () => layer && layers.leave(layer),
    standStill: (isStill) => {
      if (layer) layer.isStill.value = isStill;
    },
    titleId: layer?.titleId,
  };
}

/** Asks `check` whenever the user is about to leave the layer, or to close the tab. */
export function useLeaveGuard(check: LeaveCheck): void {
  const layer = useContext(LayerContext);
  useLayoutEffect(() => {
    if (!layer) return;
    layer.check = check;
    return () => {
      layer.check = undefined;
    };
  });
}

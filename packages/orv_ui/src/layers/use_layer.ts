import { createContext, type ReactNode, useContext, useLayoutEffect, useRef } from "react";
import type { Layer } from "./layer.ts";
import { layers } from "./layers.ts";

export const LayerContext = createContext<Layer | undefined>(undefined);

export interface LayerHandle<T> {
  /** Closes the layer and hands `answer` to whoever opened it. */
  close(answer?: T): void;
  /** Closes the layer as Back does: it asks first while there are unsaved changes. */
  leave(): void;
  /** The heading that names the layer to a screen reader carries this id. */
  readonly titleId: string | undefined;
}

/** The page, dialog or sheet around the component. Outside of one there is nothing to close. */
export function useLayer<T = unknown>(): LayerHandle<T> {
  const layer = useContext(LayerContext);
  return {
    close: (answer) => layer && layers.close(layer, answer),
    leave: () => layer && layers.leave(layer),
    titleId: layer?.titleId,
  };
}

/** Shows the dialog `question` before the layer is left while `hasChanges()`; it is left when that answers `true`. */
export function useLeaveGuard(hasChanges: () => boolean, question: ReactNode): void {
  const layer = useContext(LayerContext);
  const latest = useRef(hasChanges);
  latest.current = hasChanges;
  useLayoutEffect(() => {
    if (layer) layer.guard = { hasChanges: () => latest.current(), question };
  }, [layer, question]);
}

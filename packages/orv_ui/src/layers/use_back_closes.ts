import { useEffect, useRef } from "react";
import { layers } from "./layers.ts";

/** Lets Back close something that the component draws itself, such as a menu, for as long as it is open. */
export function useBackCloses(isOpen: boolean, close: () => void): void {
  const latest = useRef(close);
  useEffect(() => {
    latest.current = close;
  });
  useEffect(() => {
    if (!isOpen) return;
    const popup = layers.add("popup", null);
    let isWatching = true;
    popup.answer.then(() => isWatching && latest.current());
    return () => {
      isWatching = false;
      layers.close(popup);
    };
  }, [isOpen]);
}

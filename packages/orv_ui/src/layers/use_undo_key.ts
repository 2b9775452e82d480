import { useEffect } from "react";

/** Ctrl+Z (or ⌘Z) does what "Undo" offers, which the Tab key seldom reaches in time. In a text it belongs to the text. */
export function useUndoKey(undo: (() => void) | undefined): void {
  useEffect(() => {
    if (!undo) return;
    const press = (event: KeyboardEvent) => {
      const { key, ctrlKey, metaKey, shiftKey, target } = event;
      if (key.toLowerCase() !== "z" || !(ctrlKey || metaKey) || shiftKey) return;
      if (target instanceof Element && target.matches("input, textarea")) return;
      event.preventDefault();
      undo();
    };
    window.addEventListener("keydown", press);
    return () => window.removeEventListener("keydown", press);
  });
}

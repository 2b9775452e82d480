import type { Layers } from "./layers.ts";

const depth = (): number => history.state?.layers ?? 0;

/** Keeps the browser's history as deep as layers are open, so that Back closes the top one. Returns how to stop. */
export function followHistory(layers: Layers): () => void {
  // The question of a guard has no entry: the Back that brings it up has just used one.
  const wanted = () => layers.all.filter((layer) => layer.isOpen && layer.kind !== "question").length;
  let deepest = depth(); // entries from before a reload can be used again
  let heading: number | undefined; // where a step that is still under way leads
  let timer: ReturnType<typeof setTimeout> | undefined;

  const settle = () => {
    const here = depth();
    if (heading !== undefined || here === wanted()) return;
    if (wanted() > here && deepest === here) {
      deepest = here + 1;
      history.pushState({ layers: deepest }, "");
      settle();
    } else {
      heading = Math.min(wanted(), deepest);
      history.go(heading - here);
    }
  };
  const onPopState = () => {
    const expected = heading ?? wanted();
    heading = undefined;
    if (depth() < expected && layers.top) layers.leave(layers.top);
    settle();
  };
  const onChange = () => {
    clearTimeout(timer);
    timer = setTimeout(settle);
  };

  const stopListening = layers.listen(onChange);
  window.addEventListener("popstate", onPopState);
  onChange();
  return () => {
    clearTimeout(timer);
    stopListening();
    window.removeEventListener("popstate", onPopState);
  };
}

interface Watch {
  readonly elements: readonly Element[];
  readonly tellLater: () => void;
}

const watches = new Set<Watch>();

/** Calls `onResize` in the frame after any of the elements has changed its size. Returns how to stop. */
export function watchSizes(elements: Iterable<Element>, onResize: () => void): () => void {
  let frame = 0;
  const inNextFrame = (act: () => void) => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(act);
  };
  const observer = new ResizeObserver(() => inNextFrame(onResize)); // a change at once could go on for ever
  const observe = () => {
    for (const element of watch.elements) observer.observe(element);
  };
  const watch: Watch = {
    elements: [...elements],
    tellLater: () => {
      observer.disconnect();
      inNextFrame(() => {
        observe();
        onResize();
      });
    },
  };
  watches.add(watch);
  observe();
  return () => {
    watches.delete(watch);
    cancelAnimationFrame(frame);
    observer.disconnect();
  };
}

/**
 * For an element that changes its size while the browser is telling sizes: what is around it would be told too late,
 * which the browser reports as an error, so that is told in the next frame.
 */
export function resizedWhileTelling(changed: Element): void {
  for (const { elements, tellLater } of watches) {
    if (elements.some((element) => element.contains(changed))) tellLater();
  }
}

/** Calls `onResize` in the frame after any of the elements has changed its size. Returns how to stop. */
export function watchSizes(elements: Iterable<Element>, onResize: () => void): () => void {
  let frame = 0;
  const observer = new ResizeObserver(() => {
    cancelAnimationFrame(frame);
    frame = requestAnimationFrame(onResize); // a change at once could go on for ever
  });
  for (const element of elements) observer.observe(element);
  return () => {
    cancelAnimationFrame(frame);
    observer.disconnect();
  };
}

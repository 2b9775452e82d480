/** A tap so soon after another, in milliseconds, and so near to it, in pixels, is the second half of a double tap. */
const double = { time: 500, distance: 24 };

/**
 * Who taps or clicks twice means one thing. So when the first half has put something else under the finger, be it the
 * backdrop of a dialog or the next of several questions, that gets nothing of the second half.
 */
export function ignoreSecondTaps(signal: AbortSignal): void {
  let isFinger = false;
  let first: MouseEvent | undefined;
  let isIgnored = false;

  const stop = (event: Event) => {
    event.stopPropagation();
    event.preventDefault(); // the focus stays where the first half has put it
  };
  const watch = { signal, capture: true };
  document.addEventListener("pointerdown", (event) => (isFinger = event.pointerType === "touch"), watch);
  document.addEventListener(
    "mousedown",
    (event) => {
      // The system knows how fast its user double-clicks; a double tap counts as one only when it is very fast.
      const isSecond = first && (isFinger ? isSoonAfter(first, event) : event.detail > 1);
      isIgnored = isSecond === true && !isStillThere(first!);
      if (isIgnored) stop(event);
      else first = event;
    },
    watch,
  );
  document.addEventListener("input", () => (first = undefined), watch); // whoever types has seen what is there
  // From the keyboard, or by code, nothing is clicked in passing.
  document.addEventListener("click", (event) => isIgnored && event.detail > 0 && stop(event), watch);
}

function isSoonAfter(first: MouseEvent, event: MouseEvent): boolean {
  const distance = Math.hypot(event.clientX - first.clientX, event.clientY - first.clientY);
  return event.timeStamp - first.timeStamp < double.time && distance < double.distance;
}

/** Whether what was tapped lies where it was; what is drawn in a button may have changed. */
function isStillThere({ target, clientX, clientY }: MouseEvent): boolean {
  const tapped = target as Element;
  const control = tapped.closest("a, button, label, [role]") ?? tapped;
  return control.contains(document.elementFromPoint(clientX, clientY));
}

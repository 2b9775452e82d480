import { sum } from "platform";

/** A finger finds, and an eye sees, nothing that is narrower. */
const narrowest = 5;

/** How wide each part of a bar is: by its share, but never too narrow to be tapped. */
export function segmentWidths(values: readonly number[], width: number): readonly number[] {
  const total = sum(values, (value) => value);
  if (total <= 0 || width <= narrowest * values.length) return values.map(() => width / values.length);
  const widths = values.map((value) => (value / total) * width);
  const missing = sum(widths, (share) => Math.max(0, narrowest - share));
  const spare = sum(widths, (share) => Math.max(0, share - narrowest));
  return widths.map((share) =>
    share < narrowest ? narrowest : share - ((share - narrowest) / spare) * missing,
  );
}

/** Before which of the parts that are drawn the divider stands, if there is something on both of its sides. */
export function dividerIndex(
  values: readonly number[],
  dividerAfter: number | undefined,
): number | undefined {
  const before = values.slice(0, dividerAfter ?? 0).filter(isDrawn).length;
  return before > 0 && before < values.filter(isDrawn).length ? before : undefined;
}

/** What is worth nothing has no part in the bar. */
export const isDrawn = (value: number): boolean => value > 0;

import type { PieReport } from "../../../../monarch/index.ts";
import { alignedLayout } from "./aligned_layout.ts";
import type { Box, FlowBlock, FlowSide } from "./flow_block.ts";
import { stackedLayout } from "./stacked_layout.ts";

/** The height of a flow, from `top` to `bottom`. */
export interface FlowSpan {
  readonly y: number;
  readonly height: number;
}

/** A money-flow chart, ready to be drawn. */
export interface FlowLayout {
  readonly blocks: readonly FlowBlock[];
  /** What goes from one side to the other. */
  readonly flows: readonly FlowSpan[];
  /** What came in and stayed. */
  readonly saved?: FlowSpan;
  /** Where one side has nothing beside the other. */
  readonly fillers: readonly Box[];
}

export interface FlowSides {
  readonly left: PieReport;
  readonly right: PieReport;
  readonly totals: { readonly [side in FlowSide]: number };
  /** What the difference of the sides is called. */
  readonly gapName: string;
}

export function layOutFlow(
  sides: FlowSides,
  compact: boolean,
  { width, height }: { readonly width: number; readonly height: number },
): FlowLayout {
  const hasGroups = !sides.left.isEmpty || !sides.right.isEmpty;
  // Without groups there is only the difference, which nothing can stand beside.
  return compact || !hasGroups ? stackedLayout(sides, width, height) : alignedLayout(sides, width, height);
}

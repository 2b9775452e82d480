import type { PieReport } from "../../../../monarch/index.ts";
import type { Box, FlowBlock, FlowSide } from "./flow_block.ts";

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

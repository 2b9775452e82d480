import type { Op, OpType } from "../model/op.ts";

export interface OpFilter {
  /** Part of a route, in whatever case; nothing lets every route through. */
  readonly query: string;
  /** None lets every type through. */
  readonly types: ReadonlySet<OpType>;
}

/** Those that pass the filter, the last one first. */
export function filterOps(ops: readonly Op[], { query, types }: OpFilter): Op[] {
  const wanted = query.trim().toLowerCase();
  const passes = ({ type, route }: Op) =>
    (types.size === 0 || types.has(type)) && (wanted === "" || route.toLowerCase().includes(wanted));
  return ops.filter(passes).reverse();
}

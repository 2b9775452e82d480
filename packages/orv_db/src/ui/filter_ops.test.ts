import { expect, test } from "vitest";
import type { Op, OpType } from "../model/op.ts";
import { filterOps } from "./filter_ops.ts";

const op = (id: number, type: OpType, route: string) => ({ id, type, route }) as Op;
const ops = [op(7, "create", "card/A"), op(8, "update", "taxYear/2025"), op(1, "delete", "card/a")];

test.each<[string, OpType[], number[]]>([
  ["", [], [1, 8, 7]],
  ["", ["create", "overwrite", "update", "delete"], [1, 8, 7]],
  [" CARD/a ", [], [1, 7]],
  ["taxyear", [], [8]],
  ["card", ["create", "update"], [7]],
  ["card/b", [], []],
])("routes like %j of the types %j", (query, types, found) => {
  expect(filterOps(ops, { query, types: new Set(types) }).map(({ id }) => id)).toEqual(found);
});

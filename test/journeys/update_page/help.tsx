import { buildName } from "./build_name.ts";

/** Loaded on demand: a file of its own, under another name in each build. */
export function Help() {
  return <p>Help of the {buildName} build</p>;
}

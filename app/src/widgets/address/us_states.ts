import { usStates } from "../../models/index.ts";

/** Older records may hold what isn't in the list; then a state has to be chosen. */
export const knownState = (state: string | undefined): string | undefined =>
  state !== undefined && Object.hasOwn(usStates, state) ? state : undefined;

const withLocalTax = new Set("AL CO DE IA IN KY MD MI MO NY OH OR PA".split(" "));

/** The states whose own returns are worked out. */
const withReturn = ["NC", "DC", "SC"];

/** Whether cities or counties of the state tax income, so that the name of one is asked for. */
export const taxesLocally = (state: string | undefined): boolean =>
  state !== undefined && withLocalTax.has(state);

/** What has to be said of a state whose own return isn't worked out. */
export function missingReturn(state: string | undefined): string | undefined {
  if (state === undefined || withReturn.includes(state)) return undefined;
  const worked = withReturn.map((code) => usStates[code]).join(", ");
  return (
    `${usStates[state] ?? state} isn't fully supported yet: where you lived and worked still counts, ` +
    `but its own return isn't worked out. Only ${worked} are, for now.`
  );
}

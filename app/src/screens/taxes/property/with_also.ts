import { CorvaneStore } from "../../../services/corvane_store.ts";
import type { Step } from "../../../services/store/step.ts";

/** What is written together with something else, as the same tap says it. */
export type Also = (store: CorvaneStore) => Promise<Step>;

/** Writes both in one step, so that one "Undo" takes back what was one tap. */
export const withAlso = (write: Also, also: Also | undefined): Promise<Step> =>
  also
    ? CorvaneStore.instance.together((store) => [write(store), also(store)])
    : write(CorvaneStore.instance);

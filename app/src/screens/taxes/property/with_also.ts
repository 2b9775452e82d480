import { CorvaneStore } from "../../../services/corvane_store.ts";

type Write = (store: CorvaneStore) => ReturnType<CorvaneStore["undoEnd"]>;

/** What is written with something else that the same tap says. */
export type Also = Write;

/** Writes both as one step, so that one "Undo" takes back what was one tap. */
export const withAlso = (write: Write, also: Also | undefined) =>
  also
    ? CorvaneStore.instance.together((store) => [write(store), also(store)])
    : write(CorvaneStore.instance);

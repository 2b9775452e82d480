/** A result, and what was remarked while it was worked out. */
export interface Remarked<T> {
  readonly value: T;
  readonly remarks: ReadonlySet<object> | undefined;
}

/** Those of the result that is being worked out. */
let listener: { remarks: Set<object> | undefined } | undefined;

/**
 * Says something about the result that is being worked out. Whoever asks for that result hears of it, and so does who
 * asks for another that rests on it: also when it was kept from before by `memoLast` or one of its like.
 */
export function remark(it: object): void {
  if (listener) listener.remarks = (listener.remarks ?? new Set()).add(it);
}

/** Works something out, and hears what is remarked. */
export function withRemarks<T>(work: () => T): Remarked<T> {
  const outer = listener;
  const own: typeof listener = { remarks: undefined };
  listener = own;
  try {
    return { value: work(), remarks: own.remarks };
  } finally {
    listener = outer;
  }
}

/** A result that was kept, with its remarks made once more. */
export function retold<T>({ value, remarks }: Remarked<T>): T {
  remarks?.forEach(remark);
  return value;
}

/** What came of asking for a lock: it is ours, somebody else has it, or the browser has no locks. */
export type TabLock = "held" | "taken" | "unsupported";

// Kept in sight, so that nothing ever lets a lock go before its tab ends.
const held: (() => void)[] = [];

/** Takes the lock if it is free, and keeps it until the tab ends, however it ends. */
export function holdTabLock(name: string): Promise<TabLock> {
  return new Promise((resolve) => {
    const keep = (lock: Lock | null) => {
      resolve(lock ? "held" : "taken");
      return lock ? new Promise<void>((release) => held.push(release)) : undefined;
    };
    request(name, { ifAvailable: true }, keep).catch(() => resolve("unsupported"));
  });
}

/** Who comes next for each lock, where the browser has none; that keeps order in this tab at least. */
const queues = new Map<string, Promise<unknown>>();

/**
 * Waits for its turn, then runs `work` while nobody else holds the lock. `signal` ends the waiting, not
 * the work.
 */
export function withTabLock<T>(name: string, work: () => Promise<T>, signal?: AbortSignal): Promise<T> {
  if (globalThis.navigator?.locks) return request(name, signal ? { signal } : {}, work);
  const before = queues.get(name) ?? Promise.resolve();
  const turn = new AbortController();
  const done = Promise.race([before, givenUp(signal, turn.signal)]).then(() => {
    turn.abort();
    signal?.throwIfAborted();
    return work();
  });
  queues.set(name, Promise.allSettled([before, done]));
  return done;
}

/** Listens no longer than until it is their turn: the same signal may be given thousands of times. */
const givenUp = (signal: AbortSignal | undefined, turn: AbortSignal) =>
  new Promise<void>((resolve) => {
    if (signal?.aborted) resolve();
    signal?.addEventListener("abort", () => resolve(), { signal: turn });
  });

/** In milliseconds. */
const patience = 60_000;

/**
 * Runs `work` while nobody else holds the lock. A tab that the browser has frozen isn't waited for: then `instead` runs,
 * without the lock. `signal` ends the waiting for good.
 */
export async function withTabLockUnlessFrozen<T>(
  name: string,
  work: () => Promise<T>,
  { signal, instead }: { readonly signal: AbortSignal; readonly instead: () => Promise<T> },
): Promise<T> {
  let began = false;
  const begin = () => {
    began = true;
    return work();
  };
  try {
    return await withTabLock(name, begin, AbortSignal.any([signal, AbortSignal.timeout(patience)]));
  } catch (error) {
    if (began || signal.aborted) throw error;
    return instead();
  }
}

async function request<T>(
  name: string,
  options: LockOptions,
  work: (lock: Lock | null) => Promise<T> | undefined,
): Promise<T> {
  return (await navigator.locks.request(name, options, work)) as T;
}

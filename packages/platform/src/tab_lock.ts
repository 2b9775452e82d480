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

/**
 * Waits for its turn, then runs `work` while nobody else holds the lock. `signal` ends the waiting,
 * not the work. Without locks it runs at once.
 */
export async function withTabLock<T>(name: string, work: () => Promise<T>, signal?: AbortSignal): Promise<T> {
  if (!("locks" in navigator)) return work();
  return request(name, signal ? { signal } : {}, work);
}

async function request<T>(
  name: string,
  options: LockOptions,
  work: (lock: Lock | null) => Promise<T> | undefined,
): Promise<T> {
  return (await navigator.locks.request(name, options, work)) as T;
}

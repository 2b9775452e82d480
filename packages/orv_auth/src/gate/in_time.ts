const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

/** Waits for something, but no longer than that. */
export function atMost(milliseconds: number, work: Promise<unknown>): Promise<unknown> {
  return Promise.race([work, pause(milliseconds)]);
}

/** Fails when the browser is silent for too long, which some versions are when they are asked for stored data. */
export function inTime<T>(work: Promise<T>): Promise<T> {
  const silence = pause(20_000).then(() => {
    throw new Error("The browser doesn't answer. Close it completely, open it again, and try once more.");
  });
  return Promise.race([work, silence]);
}

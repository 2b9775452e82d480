/**
 * Fetches a part of the app, also when there is no network right now: a first visit can lose it before all is on the
 * device. `onFailure` hears why it takes longer, once.
 */
export async function untilFetched<T>(
  fetchPart: () => Promise<T>,
  onFailure: (error: unknown) => void,
): Promise<T> {
  for (let tries = 1; ; tries++) {
    try {
      return await fetchPart();
    } catch (error) {
      if (tries === 1) onFailure(error);
    }
    // Browsers tell when they are connected again, but not when the host is.
    await new Promise((resolve) => setTimeout(resolve, 3_000));
  }
}

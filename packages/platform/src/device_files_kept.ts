let asked: Promise<boolean> | undefined;

/**
 * Asks the browser, once per tab, never to drop the device's files by itself; without this it may do
 * so when the device runs low on room. Some browsers ask the user, so it is called only after there
 * is something worth keeping. The answer is whether the files are safe.
 */
export function keepDeviceFiles(): Promise<boolean> {
  asked ??= (async () => {
    try {
      return (await navigator.storage.persisted()) || (await navigator.storage.persist());
    } catch {
      return false;
    }
  })();
  return asked;
}

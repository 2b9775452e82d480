import { wordsFor } from "platform";
import { useRef, useState } from "react";
import { showSnack } from "../layers/snacks.ts";

/** "Could not save: This device has no room left …" */
export function failureText(failed: string, error: unknown): string {
  return `${failed}: ${wordsFor(error)}`;
}

/**
 * An action of the user: waits for the work, can't be started twice meanwhile, and says so when it failed.
 * Its result is `[run, isRunning]`, the second for the button's `loading`.
 */
export function useAction<A extends unknown[]>(
  failed: string,
  work: (...args: A) => unknown,
): readonly [run: (...args: A) => Promise<void>, isRunning: boolean] {
  const [isRunning, setRunning] = useState(false);
  const lock = useRef(false); // a second tap may come before the button is drawn again

  const run = async (...args: A) => {
    if (lock.current) return;
    lock.current = true;
    setRunning(true);
    try {
      await work(...args);
    } catch (error) {
      console.error(`${failed}: `, error);
      showSnack(failureText(failed, error));
    } finally {
      lock.current = false;
      setRunning(false);
    }
  };
  return [run, isRunning];
}

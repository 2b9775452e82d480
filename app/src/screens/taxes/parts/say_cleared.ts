import type { Step } from "../../../services/store/step.ts";
import { showDone } from "../../../widgets/show_done.ts";

/** Waits until an answer is written. One that was taken away, and so is undefined, can be brought back. */
export async function sayIfCleared(name: string, answer: unknown, written: Promise<Step>): Promise<void> {
  const step = await written;
  if (answer === undefined) showDone(`Cleared ${name}`, step);
}

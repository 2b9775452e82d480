import { showSnack } from "orv_ui";
import type { Step } from "../services/store/step.ts";

/** Says what has been done, and offers to take back exactly that: `showDone("Removed Ana", await …)`. */
export function showDone(message: string, { undo }: Step): void {
  showSnack(message, undo && { label: "Undo", run: undo });
}

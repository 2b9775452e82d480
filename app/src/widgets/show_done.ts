import { showSnack } from "orv_ui";

/** Says what has been done, and offers to take back exactly that: `showDone("Removed Ana", await …)`. */
export function showDone(message: string, { undo }: { readonly undo: (() => unknown) | undefined }): void {
  showSnack(message, undo && { label: "Undo", run: undo });
}

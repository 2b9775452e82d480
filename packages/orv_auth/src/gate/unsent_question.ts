import { confirmLoss } from "orv_ui";

/** Asks whether to sign out although something has not reached Drive yet. */
export function confirmUnsent(edits: number, receipts: number): Promise<boolean> {
  return confirmLoss({
    ...unsentQuestion(edits, receipts),
    action: "Sign out anyway",
    cancel: "Stay signed in",
  });
}

export function unsentQuestion(edits: number, receipts: number): { title: string; text: string } {
  const named = [counted(edits, "edit"), counted(receipts, "receipt")].filter((words) => words !== undefined);
  const isOne = edits + receipts === 1;
  const what = named.join(" and ");
  return {
    title: "Sign out without syncing?",
    text: `${what[0]?.toUpperCase()}${what.slice(1)} ${isOne ? "hasn’t" : "haven’t"} reached Google Drive yet. Signing out deletes this device’s copy, so ${isOne ? "it" : "they"} would be lost. Stay signed in and connect to sync first, or sign out anyway.`,
  };
}

function counted(count: number, noun: string): string | undefined {
  if (count === 0) return undefined;
  return count === 1 ? `one ${noun}` : `${count} ${noun}s`;
}

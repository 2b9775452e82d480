import { confirmLoss } from "orv_ui";
import { plural } from "platform";

/** Asks whether to sign out although something has not reached Drive yet; see `unsentQuestion`. */
export function confirmUnsent(kinds: readonly string[]): Promise<boolean> {
  return confirmLoss({
    ...unsentQuestion(kinds),
    action: "Sign out anyway",
    cancel: "Stay signed in",
  });
}

/** `kinds` tells of each thing what it is, such as "edit". */
export function unsentQuestion(kinds: readonly string[]): { title: string; text: string } {
  const named = [...new Set(kinds)].sort().map((kind) => {
    const count = kinds.filter((other) => other === kind).length;
    return count === 1 ? `one ${kind}` : plural(count, kind);
  });
  const isOne = kinds.length === 1;
  const what = new Intl.ListFormat("en-GB").format(named);
  return {
    title: "Sign out without syncing?",
    text: `${what[0]?.toUpperCase()}${what.slice(1)} ${isOne ? "hasn’t" : "haven’t"} reached Google Drive yet. Signing out deletes this device’s copy, so ${isOne ? "it" : "they"} would be lost. Stay signed in and connect to sync first, or sign out anyway.`,
  };
}

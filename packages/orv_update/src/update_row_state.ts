import { roundHalfAway } from "platform";
import type { OrvUpdateCheck, OrvUpdatePhase, OrvUpdateProgress } from "./orv_updater.ts";

export interface UpdateRowState {
  readonly title: string;
  readonly subtitle: string;
  readonly busy: boolean;
}

export interface UpdateRowInput {
  readonly phase: OrvUpdatePhase;
  readonly progress?: OrvUpdateProgress | undefined;
  readonly version?: string | undefined;
  readonly checking?: boolean;
  readonly lastResult?: OrvUpdateCheck | undefined;
  readonly installFailed?: boolean;
}

/** The texts of the row. */
export function updateRowState(input: UpdateRowInput): UpdateRowState {
  const what = input.version === undefined ? "the update" : `version ${input.version}`;
  switch (input.phase) {
    case "downloading":
      return { title: "Updating", subtitle: downloadText(what, input.progress), busy: true };
    case "ready":
      return {
        title: "Update Ready",
        subtitle: `Tap to install ${what} now — the app will close`,
        busy: false,
      };
    case "installing":
      return { title: "Updating", subtitle: `Installing ${what} — the app will close`, busy: true };
    case "needsConfirmation":
      return { title: "Install Update", subtitle: `Tap to install ${what}`, busy: false };
    case "idle":
      return { title: "Check for Updates", subtitle: idleText(input), busy: input.checking === true };
  }
}

function idleText({ checking, lastResult, installFailed }: UpdateRowInput): string {
  if (checking) return "Checking…";
  if (lastResult === "upToDate") return "You have the newest version";
  if (installFailed) return "The install did not finish — tap to try again";
  if (lastResult === "failed") return "Could not check — tap to try again";
  return "Download and install the newest version";
}

function downloadText(what: string, { done, total }: OrvUpdateProgress = { done: 0 }): string {
  if (done === 0) return `Downloading ${what}…`;
  const all = total === undefined ? "" : ` of ${megabytes(total)}`;
  return `Downloading ${what} — ${megabytes(done)}${all} MB`;
}

function megabytes(bytes: number): string {
  const value = bytes / 1_048_576;
  return value < 10 ? value.toFixed(1) : String(roundHalfAway(value));
}

import type { Step } from "../../../services/store/step.ts";
import { wholeDollars } from "../../../tax/index.ts";
import { federalYear, shownPerson, stateYear } from "../../../tax/person/index.ts";
import { showDone } from "../../../widgets/show_done.ts";

/** Writes an answer in place of a guess, and says at once what it does to the year's taxes. */
export async function answer(year: number, done: string, write: () => Promise<Step>): Promise<void> {
  const before = comesBack(year);
  const step = await write();
  showDone(`${done} · ${year} taxes ${changeOf(comesBack(year) - before)}`, step);
}

/** What all returns of the year pay back; negative for what is due. */
function comesBack(year: number): number {
  const person = shownPerson();
  const states = stateYear(person, year).filter(({ rules }) => rules);
  return [federalYear(person, year).federal, ...states].reduce((sum, { refund }) => sum + refund, 0);
}

function changeOf(more: number): string {
  if (Math.abs(more) < 0.5) return "unchanged";
  return `${more > 0 ? "down" : "up"} ${wholeDollars(Math.abs(more))}`;
}

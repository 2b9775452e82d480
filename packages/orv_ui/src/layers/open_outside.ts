import { openLink } from "platform";
import { showSnack } from "./snacks.ts";

/** Opens a web address in a tab of its own, and says so when the browser refuses. `name` is what the user knows it by. */
export async function openOutside(address: string, name = address): Promise<void> {
  if (!(await openLink(address))) showSnack(`Couldn't open ${name}`);
}

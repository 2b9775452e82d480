import { ValueNotifier } from "platform";

/** The name of a tab to which the user is being led; the shell takes them there. */
export const wantedTab = new ValueNotifier<string | undefined>(undefined);

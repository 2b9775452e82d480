import type { OrvAccountExtra } from "orv_ui";
import { ValueNotifier } from "platform";

/** The app's own rows in the account menu. They lead to screens, so the shell gives them. */
export const accountRows = new ValueNotifier<readonly OrvAccountExtra[]>([]);

import type { OrvAccountExtra } from "orv_ui";

/** The second layout's own rows in the account menu. */
export const nextAccountRows: readonly OrvAccountExtra[] = [];

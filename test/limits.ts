/** How many seconds a test may take: that only ends what hangs, for a busy machine takes its time. */
const seconds = Number(process.env.LIMIT ?? 600);

/** How many times longer than usual random tests run; random_runs.ts tells more. */
const longer = Number(process.env.VITE_LONGER ?? 1);

/** In milliseconds, for a whole test and for each thing that it waits for. `LIMIT=15 npx vitest …` shortens both. */
export const limits = { test: seconds * 1000 * Math.max(longer, 1), wait: seconds * 200 };

import type { Plugin } from "vite";

/** Lets the household move in before the app starts. The app itself knows nothing of it. */
export function householdFirst(): Plugin {
  const first = `${import.meta.dirname}/open_household.ts`;
  return {
    name: "household-first",
    apply: "serve",
    enforce: "pre",
    transform: {
      filter: { id: /\/app\/src\/app\.tsx$/ },
      handler: (code) => ({ code: `import ${JSON.stringify(first)};${code}`, map: null }),
    },
  };
}

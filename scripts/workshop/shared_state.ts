import type { Plugin } from "vite";

/** What keeps something between two calls, such as the one store that all screens share. */
const sharedState = /^(export )?(const|let) \w+(: \w.*)? = new |^ {2}static readonly instance = new /m;

/**
 * An exchanged module gets shared state of its own, empty and connected to nothing, while others hold on to the former.
 * So a change that would exchange such a module loads the page anew.
 */
export function sharedStateReloads(): Plugin {
  return {
    name: "shared-state-reloads",
    apply: "serve",
    enforce: "pre",
    transform: {
      filter: { id: { include: /\.tsx?$/, exclude: /node_modules/ }, code: sharedState },
      handler: (code) => ({
        code: `${code}\nif (import.meta.hot) import.meta.hot.accept(() => location.reload());\n`,
        map: null,
      }),
    },
  };
}

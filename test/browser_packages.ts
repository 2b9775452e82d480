import { readdirSync } from "node:fs";
import type { UserConfig } from "vite";

/** All of Material's parts but those for another style engine, which is not installed. */
const material = readdirSync("node_modules/@mui/material")
  .filter((name) => /^(?!Pigment)[A-Z][a-z]\w*$|^(styles|utils|colors)$/.test(name))
  .map((name) => `@mui/material/${name}`);

/**
 * Which packages tests in the browser find ready, once and for all: with those that Vite would discover by itself, each
 * new import has all of them made ready anew, under running tests. Icons come as they are, for there are thousands.
 */
export const browserPackages: UserConfig = {
  cacheDir: `${import.meta.dirname}/../node_modules/.vite/tests`,
  optimizeDeps: {
    noDiscovery: true,
    exclude: ["@mui/icons-material"],
    include: [
      ...material,
      "@emotion/cache",
      "@emotion/react",
      "@emotion/styled",
      "@mui/x-date-pickers/AdapterDayjs",
      "@mui/x-date-pickers/DateCalendar",
      "@mui/x-date-pickers/LocalizationProvider",
      "dayjs",
      "fast-check",
      "idb",
      "oauth4webapi",
      "pdfjs-dist/legacy/build/pdf.mjs",
      "react",
      "react-dom",
      "react-dom/client",
      "react-dom/server",
      "react/jsx-dev-runtime",
      "react/jsx-runtime",
      "virtua",
    ],
    rolldownOptions: {
      // Two files for what every screen needs, in place of hundreds, and short ones: all tabs read them in each run. React
      // stands apart, since Vitest rewrites whatever has "import(" in its texts.
      output: {
        codeSplitting: {
          groups: [
            { name: "react", test: /node_modules\/(react|react-dom|scheduler)\/(?!.*server)/, priority: 1 },
            { name: "screen", test: /node_modules\/(@mui|@emotion|react-is|react-transition-group)\// },
          ],
        },
        minify: { compress: false, mangle: false, codegen: true },
      },
    },
  },
};

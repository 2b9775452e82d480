import { resolve } from "node:path";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { buildPackage } from "../../../app/build_package.ts";

export default defineConfig({
  root: import.meta.dirname,
  publicDir: resolve("app/public"),
  plugins: [react(), buildPackage()],
  build: {
    outDir: process.env.BUILD_FOLDER,
    emptyOutDir: true,
    rolldownOptions: { checks: { pluginTimings: false } },
  },
  logLevel: "warn",
});

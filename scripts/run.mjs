import { resolve } from "node:path";
import { runnerImport } from "vite";

/** Runs what a TypeScript file exports as its default: node scripts/run.mjs test/stand_ins/google.ts */
const { module } = await runnerImport(resolve(process.argv[2]), { configFile: false, logLevel: "warn" });
await module.default();

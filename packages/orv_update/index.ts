export { type OrvUpdateCheck, type OrvUpdatePhase, OrvUpdater } from "./src/orv_updater.ts";

export type { OrvUpdateChannel, OrvUpdateNews } from "./src/orv_update_channel.ts";
export {
  type OrvUpdateCheck,
  type OrvUpdatePhase,
  type OrvUpdateProgress,
  OrvUpdater,
  type OrvUpdaterOptions,
} from "./src/orv_updater.ts";

export { NetLog } from "./src/net_log.ts";
export type { NetLogRecord } from "./src/net_log_record.ts";

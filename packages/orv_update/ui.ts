export { OrvUpdateFrame } from "./src/orv_update_frame.tsx";
export { OrvUpdateRow } from "./src/orv_update_row.tsx";
export { OrvUpdateScope, useOrvUpdater } from "./src/orv_update_scope.ts";
export { ServiceWorkerChannel } from "./src/service_worker_channel.ts";

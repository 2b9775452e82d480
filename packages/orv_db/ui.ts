export { OrvDbAboutSection } from "./src/ui/orv_db_about_section.tsx";
export { OrvDbStorageScreen } from "./src/ui/orv_db_storage_screen.tsx";
export { OrvEditHistoryScreen } from "./src/ui/orv_edit_history_screen.tsx";
export { OrvOpTimeline } from "./src/ui/orv_op_timeline.tsx";

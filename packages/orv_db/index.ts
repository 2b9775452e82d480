export * from "./src/model/record.ts";
export { isAccessRefused } from "./src/storage/drive_error.ts";
export { type DriveSettings, GDriveStorage } from "./src/storage/drive_storage.ts";
export type { Storage, StoredFile } from "./src/storage/storage.ts";

export * from "./src/model/record.ts";
export type { Storage, StoredFile } from "./src/storage/storage.ts";

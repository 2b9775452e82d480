export * from "./is_older_id.ts";
export * from "./monarch_account.ts";
export * from "./monarch_category.ts";
export * from "./monarch_snapshot.ts";
export * from "./monarch_stream.ts";
export * from "./monarch_txn.ts";
export * from "./txn_index.ts";

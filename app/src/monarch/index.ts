export * from "./models/monarch_account.ts";
export * from "./models/monarch_category.ts";
export * from "./models/monarch_snapshot.ts";
export * from "./models/monarch_stream.ts";
export * from "./models/monarch_txn.ts";

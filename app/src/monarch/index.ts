export { type MonarchCache, openMonarchCache } from "./cache/monarch_cache.ts";
export type { SyncNotes } from "./data/sync_notes.ts";
export * from "./models/index.ts";
export { MonarchPhase } from "./service/monarch_phase.ts";
export { MonarchService } from "./service/monarch_service.ts";
export { type TaxScope, type TaxView, taxScopeFor } from "./service/tax_view.ts";

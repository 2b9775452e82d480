export { CardCatalog, type CatalogRefresh, type CatalogStatus } from "./card_catalog.ts";
export { CatalogRateStatus, catalogRates } from "./catalog_rates.ts";
export type { CatalogAccess } from "./catalog_service.ts";
export { follow, followCatalog } from "./follow_catalog.ts";
export { type RateEdit, suggestsCorrection, withEditedRates, withReplacedRates } from "./rate_history.ts";
export { rateKey, sameRates } from "./rate_key.ts";
export { ratesOn } from "./rates_on.ts";

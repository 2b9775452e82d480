/* The one place where the timeline meets the bank feed and the marks of outside sources. */

export { showConnectionsScreen } from "../bank/connections/connections_screen.tsx";
export type { FeedAccount } from "../bank/feed/feed_account.ts";
export { inferAccountType } from "../bank/feed/infer_account_type.ts";
export { SimpleFin } from "../bank/feed/simple_fin.ts";
export { HealthDot } from "../bank/links/health_dot.tsx";
export { LinkMark, LinkSymbol } from "../bank/links/link_mark.tsx";
export { catalogLinkFor, type LinkStatus, linksOf, propertyLink } from "../bank/links/link_status.ts";

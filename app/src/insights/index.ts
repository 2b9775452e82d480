export { BonusProgress } from "./cards/bonus_progress.ts";
export { CardMonarch } from "./cards/card_monarch.ts";
export { CreditsUsed } from "./cards/credits_used.ts";
export { FeeCharge } from "./cards/fee_charge.ts";
export { MonarchWallet } from "./cards/monarch_wallet.ts";
export { isAtLeast, isMoreThan } from "./money.ts";

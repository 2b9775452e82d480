import { BankStore } from "../bank/bank_store.ts";

/** Life events and the timeline that follows from them. */
export abstract class TimelineStore extends BankStore {}

import { ProfileStore } from "../store/profile_store.ts";

/** Bank accounts, their transactions and tags, and how the accounts are arranged. */
export abstract class BankStore extends ProfileStore {}

import { now } from "platform";
import { CorvaneDb } from "../../db/corvane_db.ts";
import { BenefitUse, HomeDismissal } from "../../models/index.ts";
import { byKey } from "./by_key.ts";
import { TravelStore } from "./travel_store.ts";

/** Answers to what the home feed asks. */
export abstract class HomeFeedStore extends TravelStore {
  get benefitUses(): readonly BenefitUse[] {
    return this.records.all(BenefitUse);
  }

  saveBenefitUse(use: BenefitUse): Promise<void> {
    return this.write(CorvaneDb.benefitUseRoute(use.id), use);
  }

  deleteBenefitUse(id: string): Promise<void> {
    return this.remove(CorvaneDb.benefitUseRoute(id));
  }

  /** By the key of the dismissed item. */
  get dismissals(): ReadonlyMap<string, HomeDismissal> {
    return this.records.view("dismissals", [this.records.all(HomeDismissal)], byKey("key"));
  }

  dismiss(key: string): Promise<void> {
    return this.write(CorvaneDb.dismissalRoute(key), new HomeDismissal({ key, dismissedAt: now() }));
  }

  /** Brings a dismissed item back. */
  restore(key: string): Promise<void> {
    return this.remove(CorvaneDb.dismissalRoute(key));
  }
}

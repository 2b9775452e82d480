import { CorvaneDb } from "../db/corvane_db.ts";
import { RetirementStore } from "./store/retirement_store.ts";

/**
 * Every record of the app, typed: what all screens read, follow and write through. The classes in `store/` add
 * one subject each to the one before: wallet, expenses, travel, home feed, taxpayers, income, property, retirement.
 */
export class CorvaneStore extends RetirementStore {
  static readonly instance = new CorvaneStore();

  protected override labelOf(route: string): string {
    return CorvaneDb.routeLabel(route.split("/")[0]!);
  }
}

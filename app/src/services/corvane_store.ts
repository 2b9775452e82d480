import { CorvaneDb } from "../db/corvane_db.ts";
import { HouseStore } from "./store/house_store.ts";

/**
 * Every record of the app, typed: what all screens read, follow and write through. The classes in `store/` add
 * one subject each to the one before: wallet, expenses, travel, home feed, taxpayers, income, property, retirement, and
 * how a house turns from a rental into a home and back.
 */
export class CorvaneStore extends HouseStore {
  static readonly instance = new CorvaneStore();

  protected override labelOf(route: string): string {
    return CorvaneDb.routeLabel(route.split("/")[0]!);
  }
}

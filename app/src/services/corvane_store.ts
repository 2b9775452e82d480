import type { DbWriter } from "orv_db";
import { RetirementStore } from "./store/retirement_store.ts";

/**
 * Every record of the app, typed: what all screens read, follow and write through. The classes in `store/` add
 * one subject each to the one before: wallet, expenses, travel, home feed, taxpayers, income, property, retirement.
 */
export class CorvaneStore extends RetirementStore {
  static readonly instance = new CorvaneStore();

  /** The same store for several writes that belong together, or that must not become steps of undo. */
  static via(writer: DbWriter): CorvaneStore {
    return CorvaneStore.instance.through(writer);
  }
}

import { TimelineStore } from "../timeline/timeline_store.ts";

/**
 * Every record of the second layout, typed: what its screens read, follow and write through. The classes that it
 * extends add one subject each: the profile, bank accounts, life events.
 */
export class NextStore extends TimelineStore {
  static readonly instance = new NextStore();
}

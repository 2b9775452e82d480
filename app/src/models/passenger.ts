import { flag, moment, optional, record, text } from "orv_db";

/** Somebody in the household who travels. */
export class Passenger extends record("Passenger", {
  id: text,
  name: text,
  knownTravelerNumber: optional(text),
  priorityPassNumber: optional(text),
  isDefault: flag,
  addedAt: moment,
}) {
  get hasKtn(): boolean {
    return !!this.knownTravelerNumber;
  }

  get hasPriorityPass(): boolean {
    return !!this.priorityPassNumber;
  }

  get hasAnyNumber(): boolean {
    return this.hasKtn || this.hasPriorityPass;
  }
}

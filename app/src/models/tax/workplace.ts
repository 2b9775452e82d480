import { day, moment, optional, record, text } from "orv_db";

/** A job from its first to its last day, both worked. */
export class Workplace extends record("Workplace", {
  id: text,
  employer: text,
  state: text,
  from: day,
  until: optional(day),
  taxpayerId: optional(text),
  addedAt: moment,
}) {}

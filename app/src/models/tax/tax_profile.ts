import { day, flag, list, moment, optional, record, text } from "orv_db";

/** What holds for a person in every tax year; its route tells whose. */
export class TaxProfile extends record("TaxProfile", {
  birthDate: optional(day),
  /** Counts on joint returns alone, and until a tax year has another one. */
  spouseBirthDate: optional(day),
  /** Whether the spouse has a retirement plan at work. */
  spouseCovered: optional(flag),
  /** Institutions that send one 1099 for all their accounts. */
  mergedInstitutions: optional(list(text)),
  retiredOn: optional(day),
  spouseRetiredOn: optional(day),
  /** The name under which the bank data has their accounts, where it isn't that of whoever signed in to it. */
  nameInBank: optional(text),
  updatedAt: moment,
}) {}

import { day, moment, optional, record, text } from "orv_db";

export class Profile extends record("Profile", {
  birthDate: optional(day),
  firstName: optional(text),
  middleInitial: optional(text),
  lastName: optional(text),
  /** The Social Security number, encrypted once more on its own. */
  ssnSealed: optional(text),
  updatedAt: moment,
}) {
  get hasName(): boolean {
    return [this.firstName, this.lastName].some((name) => name?.trim());
  }

  /** Whole years; who was born on 29 February is a year older on 1 March. */
  ageOn(today: Temporal.PlainDate): number | undefined {
    const birth = this.birthDate;
    if (!birth) return undefined;
    const birthdayIsToCome =
      today.month < birth.month || (today.month === birth.month && today.day < birth.day);
    return today.year - birth.year - (birthdayIsToCome ? 1 : 0);
  }
}

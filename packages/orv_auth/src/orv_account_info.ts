const fields = ["id", "email", "displayName", "photoUrl"] as const;
type Values = { readonly [K in (typeof fields)[number]]?: string };
export type AccountJson = { readonly [K in (typeof fields)[number]]: string | null };

/** The Google account that the app remembers; anything about it may be unknown. */
export class OrvAccountInfo {
  readonly id: string | undefined;
  readonly email: string | undefined;
  readonly displayName: string | undefined;
  readonly photoUrl: string | undefined;

  constructor({ id, email, displayName, photoUrl }: Values = {}) {
    this.id = id;
    this.email = email;
    this.displayName = displayName;
    this.photoUrl = photoUrl;
  }

  /** Throws when a value is neither text nor null. */
  static fromJson(json: { readonly [key: string]: unknown }): OrvAccountInfo {
    const wrong = fields.find((field) => typeof (json[field] ?? "") !== "string");
    if (wrong) throw new TypeError(`OrvAccountInfo.${wrong}: expected text`);
    return new OrvAccountInfo(Object.fromEntries(fields.map((field) => [field, json[field] ?? undefined])));
  }

  toJson(): AccountJson {
    return Object.fromEntries(fields.map((field) => [field, this[field] ?? null])) as AccountJson;
  }

  /** What is unknown here is taken from the other. */
  mergedWith(other: OrvAccountInfo): OrvAccountInfo {
    return new OrvAccountInfo(
      Object.fromEntries(fields.map((field) => [field, this[field] ?? other[field]])),
    );
  }

  equals(other: OrvAccountInfo): boolean {
    return fields.every((field) => this[field] === other[field]);
  }

  /**
   * Whether both are known to be different people's. Only addresses are compared: the ids of the sign-in
   * and of Drive are of different kinds.
   */
  isOtherThan(other: OrvAccountInfo): boolean {
    const [mine, theirs] = [this.email?.toLowerCase(), other.email?.toLowerCase()];
    return mine !== undefined && theirs !== undefined && mine !== theirs;
  }
}

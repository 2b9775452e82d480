import type { DraftOp } from "orv_db";
import { now } from "platform";
import { Profile } from "../../models/index.ts";
import type { Step } from "../../services/store/step.ts";
import { NextDb } from "./next_db.ts";
import { SealedStore } from "./sealed_store.ts";

type ProfileChanges = Partial<Pick<Profile, "birthDate" | "firstName" | "middleInitial" | "lastName">>;

/** Who the user is: for the ages that tax rules depend on, and for the forms. */
export abstract class ProfileStore extends SealedStore {
  get profile(): Profile | undefined {
    return this.get(NextDb.profileRoute, Profile);
  }

  /** What is given as undefined is cleared. An editor also hands over the profile as it has `shown` it. */
  updateProfile(changes: ProfileChanges, shown?: Profile): Promise<Step> {
    return this.write(this.#changing(changes, shown));
  }

  /** Takes the number as it was typed, and keeps its digits sealed. Nothing ever opens them again. */
  async setSsn(typed: string | undefined): Promise<Step> {
    const digits = typed?.replace(/\D/g, "");
    return this.write(this.#changing({ ssnSealed: digits ? await this.sealField(digits) : undefined }));
  }

  *#changing(
    changes: ProfileChanges & { readonly ssnSealed?: string | undefined },
    shown?: Profile,
  ): Iterable<DraftOp> {
    const before = shown ?? this.profile ?? new Profile({ updatedAt: now() });
    const changed = new Profile({ ...before, ...changes, updatedAt: now() });
    yield* this.putting(NextDb.profileRoute, changed, before);
  }
}

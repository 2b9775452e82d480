import type {
  AccountType,
  Acquisition,
  Disposal,
  HoldingKind,
  LifeEvent,
  MarriageEnd,
  PropertyUse,
  Tenure,
} from "../../../models/index.ts";
import { TypedAddress } from "../../../widgets/address/typed_address.ts";
import type { FeedAccount } from "../../bank/feed/feed_account.ts";
import { inferAccountType, inferHoldingKind } from "../../bank/feed/infer_account_type.ts";
import { type ConnectionChoice, connectionOf } from "./connection_choice.ts";
import type { EditedEvent, Given } from "./edited_event.ts";

type Day = Temporal.PlainDate;
type Id = string;

/** Stands for a mortgage that is recorded together with its home. */
export const newLoan = "+new";

/** How somebody came to the home they own. */
export type HomeMode = Acquisition | "owned";

/**
 * What the sheet's fields hold, those of all kinds of events. A field that is hidden keeps its value: whoever taps
 * "Rented" and back finds their home again. Amounts are dollars.
 */
export interface EventValues {
  readonly date: Day | undefined;
  /** The first day that the bank feed shows of an account, once that was taken as its beginning. */
  readonly seenOn: Day | undefined;

  readonly tenure: Tenure;
  /** Of a rented home, as is `city`. */
  readonly state: string | undefined;
  readonly city: string;
  readonly homeMode: HomeMode | undefined;
  readonly ownedHome: Id | undefined;
  readonly leftUse: PropertyUse | undefined;

  readonly address: TypedAddress;
  readonly acquisition: Acquisition;
  readonly price: number | undefined;
  readonly land: number | undefined;
  /** Where the land's value comes from. */
  readonly landNote: string | undefined;
  readonly use: PropertyUse | undefined;
  /** What a property was told to become. */
  readonly convertPick: PropertyUse | undefined;
  readonly loan: Id | typeof newLoan | undefined;
  /** Undefined while the mortgage is called after its home. */
  readonly loanName: string | undefined;
  readonly loanInstitution: string;
  readonly loanConnection: ConnectionChoice;

  /** What is sold, converted, stopped, closed or ended. */
  readonly subject: Id | undefined;
  readonly disposal: Disposal;
  /** Whether the mortgage of what is sold ends with it; undefined until the user says so. */
  readonly endsLoan: boolean | undefined;
  readonly ending: MarriageEnd;

  // What is undefined here has been neither typed nor chosen yet.
  /** Of an employer or an account. */
  readonly name: string | undefined;
  readonly card: string | undefined;
  readonly institution: string | undefined;
  readonly holding: HoldingKind | undefined;
  /** Null when it is chosen to have none. */
  readonly type: AccountType | null | undefined;
  readonly connection: ConnectionChoice;
  readonly catalogId: string | undefined;
  /** The user wants no link to the catalog, whatever the names say. */
  readonly unlinked: boolean;
}

/**
 * What the fields hold when the sheet opens. `known` is what is known of a new event, `fed` the account of the bank
 * feed that supplies an existing one.
 */
export function firstValues(
  { kind, existing, moveIn }: EditedEvent,
  known: Omit<Given, "existing"> = {},
  fed?: FeedAccount,
): EventValues {
  const isOwned = existing?.tenure === "owned";
  return {
    date: existing?.date ?? known.date ?? known.seenOn,
    seenOn: existing?.orEarlier ? existing.date : known.seenOn,
    tenure: existing?.tenure ?? "rented",
    state: kind === "moved" ? existing?.state : undefined,
    city: existing?.city ?? "",
    homeMode: isOwned ? "owned" : undefined,
    ownedHome: isOwned ? existing.subjectId : undefined,
    leftUse: existing?.leftUse ?? moveIn?.leftUse,
    address: TypedAddress.of(existing?.address, kind === "acquired" ? existing?.state : undefined),
    acquisition: existing?.acquisition ?? "bought",
    price: dollars(existing?.priceCents),
    land: dollars(existing?.landCents),
    landNote: undefined,
    use: kind === "acquired" && !existing ? "rental" : moveIn ? "primary" : existing?.use,
    convertPick: existing?.use,
    loan: existing?.loanId,
    loanName: undefined,
    loanInstitution: "",
    loanConnection: "",
    subject: existing?.subjectId,
    disposal: existing?.disposal ?? "sold",
    endsLoan: undefined,
    ending: existing?.ending ?? "divorced",
    institution: existing?.institution,
    ...accountValues(existing, known.connection === undefined ? fed : undefined),
    connection: known.connection ?? (existing ? connectionOf(existing) : ""),
    catalogId: existing?.catalogId,
    unlinked: false,
  };
}

/**
 * What the feed's account says itself counts as untouched, so that another account replaces it: the first was a mistake.
 * But one that has only got another id there, or that the feed no longer names, stays what it is.
 */
function accountValues(existing: LifeEvent | undefined, feedAccount: FeedAccount | undefined) {
  const fed = feedAccount?.missingSince ? undefined : feedAccount;
  const { name, cardName, accountType } = existing ?? {};
  const holding = existing && (existing.holding ?? "creditCard");
  const isCard = holding === "creditCard";
  return {
    name: isCard || name !== fed?.name ? name : undefined,
    card: cardName === fed?.name ? undefined : cardName,
    holding: fed && holding === inferHoldingKind(fed) ? undefined : holding,
    type: fed && holding && accountType === inferAccountType(fed.name, holding) ? undefined : accountType,
  };
}

const dollars = (cents: number | undefined) => (cents === undefined ? undefined : cents / 100);

import { rising, sorted } from "platform";
import {
  type Acquisition,
  type EventKind,
  type LifeEvent,
  type PropertyUse,
  value,
} from "../../../models/index.ts";
import { taxesLocally } from "../../../widgets/address/us_states.ts";
import { townOf } from "../event_texts.ts";
import { dayOrder } from "../life/day_order.ts";
import type { Holding } from "../life/holding.ts";
import type { Property } from "../life/property.ts";
import type { Timeline } from "../life/timeline.ts";
import { AccountForm, type FormSources } from "./account_form.ts";
import { externalIdOf } from "./connection_choice.ts";
import type { EditedEvent } from "./edited_event.ts";
import {
  among,
  type Choice,
  chosenOf,
  homesOn,
  homesUnsold,
  homesUnsoldOn,
  loansIn,
  unendedIn,
} from "./event_choices.ts";
import { type EventValues, newLoan } from "./event_values.ts";

type Day = Temporal.PlainDate;

/** What follows from the sheet's fields, together with the rest of a life. */
export class EventForm extends value<{
  edited: EditedEvent;
  values: EventValues;
  /** Without what is being edited. */
  life: Timeline;
  today: Day;
  sources: FormSources;
}>() {
  get kind(): EventKind {
    return this.edited.kind;
  }

  /** The day for which the lists are made. */
  get #on(): Day {
    return this.values.date ?? this.today;
  }

  /** The homes to choose from: those held that day, and always the one that the event is about. */
  get homes(): readonly Choice[] {
    return homesOn(this.life, this.#on, this.edited.existing?.subjectId);
  }

  /** What an event that continues another one can be about. */
  get subjects(): readonly Choice[] {
    const { life, kind } = this;
    const about = this.edited.existing?.subjectId;
    if (kind === "converted") return homesUnsoldOn(life, this.#on, about);
    return kind === "relinquished" ? homesUnsold(life, about) : unendedIn(life, kind);
  }

  /** Loans that still run, and the one that was chosen before. */
  get loans(): readonly Choice[] {
    return loansIn(this.life, this.edited.existing?.loanId);
  }

  // A choice that another field has taken off its list counts as not made.
  get subject(): string | undefined {
    return chosenOf(this.subjects, this.values.subject);
  }

  get ownedHome(): string | undefined {
    return chosenOf(this.homes, this.values.ownedHome);
  }

  get loan(): string | undefined {
    const { loan } = this.values;
    return loan === newLoan ? loan : among(this.loans, loan);
  }

  get loanName(): string {
    const street = this.values.address.street.trim();
    return this.values.loanName ?? (street && `${street} mortgage`);
  }

  get loanInstitution(): string {
    const { loanConnection, loanInstitution } = this.values;
    return this.sources.feedAccount(externalIdOf(loanConnection))?.org || loanInstitution;
  }

  /** The account that is opened. */
  get account(): AccountForm {
    const { values, sources, edited } = this;
    return new AccountForm({ values, sources, stored: edited.existing });
  }

  get convertTo(): PropertyUse {
    const { convertPick } = this.values;
    return this.convertOptions.find((use) => use === convertPick) ?? this.convertOptions[0]!;
  }

  /** What the property can become, the likeliest first. */
  get convertOptions(): readonly PropertyUse[] {
    if (this.convertsHome) return ["rental", "secondHome"];
    const before = this.#subjectUse(this.#on.subtract({ days: 1 }));
    const options: PropertyUse[] = [before === "rental" ? "secondHome" : "rental", "primary"];
    // What was recorded stays, also where a later correction has made it no change.
    const recorded = this.edited.existing?.use;
    return recorded && !options.includes(recorded) ? [...options, recorded] : options;
  }

  /** Whether it is the home lived in that becomes something else. */
  get convertsHome(): boolean {
    return this.kind === "converted" && this.#subjectUse(this.#on) === "primary";
  }

  #subjectUse(day: Day): PropertyUse | undefined {
    return this.life.property(this.subject)?.usedOn(day);
  }

  /** The one that is sold or converted. */
  get property(): Property | undefined {
    return this.life.property(this.subject);
  }

  /** The mortgage that is still open on what is sold. */
  get openLoan(): Holding | undefined {
    if (this.kind !== "relinquished") return undefined;
    const loan = this.life.holding(this.property?.acquired.loanId);
    return loan && !loan.closed && dayOrder(loan.opened.date) <= dayOrder(this.#on) ? loan : undefined;
  }

  /** A new sale mostly pays it off. */
  get endsLoan(): boolean {
    return this.openLoan !== undefined && (this.values.endsLoan ?? !this.edited.existing);
  }

  /** When that began which the event continues, also where the day takes it off the list. */
  get subjectStart(): Day | undefined {
    const { subject, ownedHome } = this.values;
    if (this.kind !== "moved") return this.life.byId(subject ?? this.subject)?.date;
    return this.ownsHomeAlready ? this.life.byId(ownedHome ?? this.ownedHome)?.date : undefined;
  }

  /** The mortgage that was recorded with a purchase and stays with it: it was opened on that day, whichever it is. */
  get mortgage(): LifeEvent | undefined {
    const { mortgage } = this.edited;
    return mortgage?.id === this.loan ? mortgage : undefined;
  }

  /** What came first of what this event began, or the mortgage that goes with it. */
  get firstSequel(): LifeEvent | undefined {
    const { existing } = this.edited;
    const sequels = [existing, this.mortgage].flatMap((event) => this.life.about(event?.id));
    return sorted(
      sequels,
      rising(({ date }) => dayOrder(date)),
    )[0];
  }

  /** A move into a home that the timeline knows. */
  get ownsHomeAlready(): boolean {
    return this.values.tenure === "owned" && this.values.homeMode === "owned";
  }

  /** A move into a home that is recorded with it. */
  get getsHome(): boolean {
    return this.kind === "moved" && this.values.tenure === "owned" && this.values.homeMode !== "owned";
  }

  /** Whether a home is recorded here, with what it cost. */
  get recordsHome(): boolean {
    return this.kind === "acquired" || (this.getsHome && this.values.homeMode !== undefined);
  }

  /** How the home is come by that is recorded here. */
  get acquisition(): Acquisition {
    const { homeMode, acquisition } = this.values;
    if (this.kind !== "moved") return acquisition;
    return homeMode === "inherited" ? "inherited" : "bought";
  }

  get asksCity(): boolean {
    return taxesLocally(this.values.state);
  }

  /** Whether the user lives somewhere else from that day on. */
  get movesIn(): boolean {
    if (this.kind === "acquired") return this.values.use === "primary";
    return this.kind === "moved" || (this.kind === "converted" && this.convertTo === "primary");
  }

  /** Whether a new property may be the home that the timeline lacks for that day. */
  get mayBeOwnHome(): boolean {
    const { existing } = this.edited;
    return this.kind === "acquired" && !existing && !this.movesIn && !this.life.stayOn(this.#on);
  }

  /** Whether it was bought to live in, and its use is a matter of the moves into and out of it. */
  get isUsedByMoves(): boolean {
    const { existing, moveIn } = this.edited;
    return (
      existing !== undefined &&
      !existing.use &&
      !moveIn &&
      this.life.about(existing.id).some(({ kind }) => kind === "moved")
    );
  }

  /** The owned home that is left by moving, and kept. */
  get leaving(): Property | undefined {
    const { date } = this.values;
    const before = this.#lastMove;
    if (!this.movesIn || !date || before?.tenure !== "owned") return undefined;
    const home = this.life.property(before.subjectId);
    return home?.held.contains(date) && home.acquired.id !== this.#into ? home : undefined;
  }

  get #into(): string | undefined {
    if (this.kind === "moved") return this.ownsHomeAlready ? this.ownedHome : undefined;
    return this.kind === "converted" ? this.subject : undefined;
  }

  /** Where the user lived until the day before. */
  get livedBefore(): string | undefined {
    const move = this.#lastMove;
    if (move?.tenure === "owned") return this.life.property(move.subjectId)?.short;
    return move && (townOf(move) || undefined);
  }

  get #lastMove(): LifeEvent | undefined {
    const { date } = this.values;
    return date && this.life.stayOn(date.subtract({ days: 1 }))?.move;
  }
}

import type { DraftOp } from "orv_db";
import { LifeEvent } from "../../models/index.ts";
import type { Step } from "../../services/store/step.ts";
import { BankStore } from "../bank/bank_store.ts";
import { NextDb } from "../store/next_db.ts";
import { Timeline } from "./life/timeline.ts";

export interface SavedEvent {
  readonly event: LifeEvent;
  /** As the user had it before them; undefined for a new one. */
  readonly shown: LifeEvent | undefined;
}

export interface EventChanges {
  readonly saved: readonly SavedEvent[];
  readonly deleted: readonly LifeEvent[];
}

/** Life events and the timeline that follows from them. */
export abstract class TimelineStore extends BankStore {
  /** The same object until a life event changes. */
  get timeline(): Timeline {
    return this.records.view(timelineOf, this.records.all(LifeEvent));
  }

  saveEvent(event: LifeEvent, shown: LifeEvent | undefined): Promise<Step> {
    return this.write(this.saving(NextDb.eventRoute(event.id), event, shown));
  }

  /** All in one step: a home comes and goes with its mortgage and the move into it. */
  changeEvents({ saved, deleted }: EventChanges): Promise<Step> {
    return this.together((store) => [
      ...deleted.map((event) => store.deleteEvent(event)),
      ...saved.map(({ event, shown }) => store.saveEvent(event, shown)),
    ]);
  }

  /** With what refers to it: without its job, nothing can have ended it. */
  deleteEvent(event: LifeEvent): Promise<Step> {
    return this.write(this.#removingWithSequel(event));
  }

  *#removingWithSequel({ id }: LifeEvent): Iterable<DraftOp> {
    const events = [id, ...this.timeline.about(id).map((event) => event.id)];
    yield* this.removing(...events.map(NextDb.eventRoute));
  }
}

const timelineOf = (events: readonly LifeEvent[]) => new Timeline(events);

import { OrvEditSheet } from "orv_ui";
import { now, plural } from "platform";
import { CardId, EventKind, type LifeEvent } from "../../../models/index.ts";
import { showDone } from "../../../widgets/show_done.ts";
import { NextStore } from "../../store/next_store.ts";
import { EventIcon } from "../event_looks.tsx";
import { changesOf } from "./event_changes.ts";
import { eventForms } from "./event_forms.tsx";
import { problemOf } from "./event_problem.ts";
import { useEventFields } from "./use_event_fields.ts";

interface Props {
  kind: EventKind;
  date?: Temporal.PlainDate;
  existing?: LifeEvent;
}

export function EventSheet({ kind: firstKind, date, existing }: Props) {
  const fields = useEventFields(firstKind, { date, existing });
  const { kind } = fields.form;
  const store = NextStore.instance;
  const Form = eventForms[kind];

  const save = () =>
    store.changeEvents(changesOf(fields.form, () => ({ id: CardId.create(), addedAt: now() })));
  const remove = async (event: LifeEvent) => {
    showDone("Event deleted", await store.deleteEvent(event));
  };
  return (
    <OrvEditSheet
      title={EventKind[kind].label}
      what="event"
      icon={<EventIcon kind={kind} />}
      missing={problemOf(fields.form)}
      onSave={save}
      onRemove={existing && (() => remove(existing))}
      removeLabel="Delete"
      removal={existing && { title: "Delete this event?", text: lossOf(existing), action: "Delete" }}
    >
      <Form {...fields} />
    </OrvEditSheet>
  );
}

function lossOf({ id }: LifeEvent): string {
  const later = NextStore.instance.timeline.about(id).length;
  if (later === 0) return "It’s removed from the timeline on every device.";
  return `It began something with ${plural(later, "later event")} on the timeline, and those go too.`;
}

import Button from "@mui/material/Button";
import { useListened } from "platform/react";
import { Formats } from "../../../../models/index.ts";
import { NextStore } from "../../../store/next_store.ts";
import { externalIdOf } from "../connection_choice.ts";
import type { EventFields } from "../use_event_fields.ts";
import { Note } from "./note.tsx";

/** Who no longer knows when they opened an account can take the first day that its bank shows. */
export function FirstDayNote({ form, set }: EventFields) {
  const { connection, date } = form.values;
  const seenOn = useListened(NextStore.instance, (store) => store.firstDayOf(externalIdOf(connection)));
  if (form.account.isOpenedEarlier)
    return <Note>That’s the first day that your bank shows. It may have been opened earlier.</Note>;
  if (!seenOn || date) return null;
  return <Button onClick={() => set({ date: seenOn, seenOn })}>Use {Formats.day(seenOn)} or earlier</Button>;
}

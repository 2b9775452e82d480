import { ListRow, showOrvSheet, useLayer } from "orv_ui";
import { clockTime } from "platform";
import { asDay, Formats } from "../../models/index.ts";
import { type MonarchService, type SyncNotes, SyncSpan } from "../../monarch/index.ts";
import { MonarchListSheet } from "../../widgets/monarch/monarch_list_sheet.tsx";

/** Lets the user say how far back Monarch is asked again, and asks. */
export async function refreshMonarch(service: MonarchService): Promise<void> {
  const span = await showOrvSheet<SyncSpan>(<SpansSheet notes={service.notes} />);
  if (span) await service.sync(span);
}

function SpansSheet({ notes }: { notes: SyncNotes }) {
  const { close } = useLayer<SyncSpan>();
  return (
    <MonarchListSheet title="Refresh" text={lastSyncText(notes)}>
      {(Object.keys(SyncSpan) as SyncSpan[]).map((span) => (
        <ListRow
          key={span}
          label={SyncSpan[span].label}
          detail={SyncSpan[span].detail}
          onPick={() => close(span)}
        />
      ))}
    </MonarchListSheet>
  );
}

/** Last synced 5 Mar 2026, 4:53 PM. Covered 1 Jan 2026 to 5 Mar 2026. */
export function lastSyncText({ lastSync, lastRange }: SyncNotes): string {
  const synced = lastSync ? `Last synced ${Formats.day(lastSync)}, ${clockTime(lastSync)}` : "Not synced yet";
  const [from, to] = [asDay(lastRange?.from), asDay(lastRange?.to)];
  if (!from || !to) return synced;
  const day = lastSync?.toPlainDate() ?? to;
  const last = Temporal.PlainDate.compare(day, to) < 0 ? day : to; // whole months are asked for, also the days to come
  return `${synced}. Covered ${Formats.day(from)} to ${Formats.day(last)}.`;
}

import { isSame } from "orv_db";
import { preferences, withTabLock } from "platform";
import { asMember, asObject } from "../../models/index.ts";
import { goneError } from "../../services/store/gone_error.ts";
import { FlowRate, ReportKind, ReportSide, ReportView, RewardsView } from "../reports/report_choices.ts";
import { ReportPeriod } from "../reports/report_period.ts";
import { FinanceEvent } from "./finance_event.ts";

const prefsKey = "corvane.finances.prefs";
const eventsKey = "corvane.finances.events";

/** What the finances show on this device. */
export interface FinancePrefs {
  readonly kind: ReportKind;
  readonly view: ReportView;
  readonly period: ReportPeriod;
  readonly rewardsView: RewardsView;
  readonly netWorthSide: ReportSide;
  readonly flowSide: ReportSide;
  readonly rate: FlowRate;
  readonly compact: boolean;
}

/**
 * The choices and events of the finances, which belong to this device. Follow them through `preferences`, which
 * also tells what other tabs change.
 */
export const FinanceStore = {
  readPrefs(): FinancePrefs {
    const from = storedPrefs();
    return {
      kind: asMember(ReportKind, from.kind) ?? "flow",
      view: asMember(ReportView, from.view) ?? "breakdown",
      period: asMember(ReportPeriod, from.period) ?? "thisMonth",
      rewardsView: asMember(RewardsView, from.rewardsView) ?? "byCard",
      netWorthSide: asMember(ReportSide, from.netWorthSide) ?? "both",
      flowSide: asMember(ReportSide, from.flowSide) ?? "both",
      rate: asMember(FlowRate, from.rate) ?? "total",
      compact: from.compact !== false,
    };
  },

  /** Changes what is given, and leaves the rest as it is by now. */
  writePrefs(changes: Partial<FinancePrefs>): void {
    preferences.write(prefsKey, { ...storedPrefs(), ...FinanceStore.readPrefs(), ...changes });
  },

  /** In the order in which they were saved. */
  readEvents(): readonly FinanceEvent[] {
    return storedEvents()
      .map(FinanceEvent.fromJson)
      .filter((event) => event !== undefined);
  },

  /**
   * Puts the event at the end. One that was `shown` so to an editor keeps what another tab has changed of it since, and
   * stays gone when it was deleted there.
   */
  saveEvent(event: FinanceEvent, shown?: FinanceEvent): Promise<void> {
    return changeEvents((events) => {
      const now = events.find((other) => asObject(other).id === event.id);
      if (shown && !now) throw goneError("event");
      const changed = shown ? { ...asObject(now), ...changesIn(event, shown) } : event.toJson();
      return [...without(event.id, events), changed];
    });
  },

  deleteEvent(id: string): Promise<void> {
    return changeEvents((events) => without(id, events));
  },
};

function changesIn(event: FinanceEvent, shown: FinanceEvent): object {
  const before = asObject(shown.toJson());
  const changed = Object.entries(asObject(event.toJson())).filter(([key, to]) => !isSame(before[key], to));
  return Object.fromEntries(changed);
}

const storedPrefs = () => preferences.read(prefsKey, asObject) ?? {};

/** As they are stored, those included that this build can't read. */
const storedEvents = () =>
  preferences.read(eventsKey, (json): readonly unknown[] => (Array.isArray(json) ? json : [])) ?? [];

const without = (id: string, events: readonly unknown[]) =>
  events.filter((event) => asObject(event).id !== id);

/** One tab at a time, or one of two changes would be lost. */
function changeEvents(change: (events: readonly unknown[]) => readonly unknown[]): Promise<void> {
  return withTabLock(eventsKey, async () => {
    if (preferences.write(eventsKey, change(storedEvents()))) return;
    throw new Error("The browser takes no more settings of this app. Free some space, then try again.");
  });
}

import { preferences } from "platform";
import { asMember, asObject } from "../../models/index.ts";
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

  /** Puts the event at the end, in place of the one with its id. */
  async saveEvent(event: FinanceEvent): Promise<void> {
    writeEvents([...storedEventsBut(event.id), event.toJson()]);
  },

  async deleteEvent(id: string): Promise<void> {
    writeEvents(storedEventsBut(id));
  },
};

const storedPrefs = () => preferences.read(prefsKey, asObject) ?? {};

/** As they are stored, those included that this build can't read. */
const storedEvents = () =>
  preferences.read(eventsKey, (json): readonly unknown[] => (Array.isArray(json) ? json : [])) ?? [];

const storedEventsBut = (id: string) => storedEvents().filter((event) => asObject(event).id !== id);

function writeEvents(events: readonly unknown[]): void {
  if (preferences.write(eventsKey, events)) return;
  throw new Error("The browser takes no more settings of this app. Free some space, then try again.");
}

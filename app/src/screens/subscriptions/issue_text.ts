import type { SubscriptionIssue } from "../../insights/index.ts";
import { Formats } from "../../models/index.ts";
import { monarchDay } from "../../widgets/monarch/subscriptions/monarch_day.ts";

/** What is wrong, in a few words. */
export function issueText(issue: SubscriptionIssue): string {
  switch (issue.kind) {
    case "after":
      return `${chargedText(issue.charge)}, after it was canceled`;
    case "price":
      return chargedText(issue.lastCharge);
    case "stopped":
      return `No charge since ${monarchDay(issue.since)}`;
    case "link":
      return "Its Monarch merchant is gone";
  }
}

const chargedText = ({ amount, date }: { amount: number; date: string }) =>
  `Charged ${Formats.money(Math.abs(amount))} on ${monarchDay(date)}`;

import type { FeedAccount } from "./feed_account.ts";
import { moneyIn } from "./money_in.ts";

const baseOf = ({ org, name }: FeedAccount) => [org, name].filter(Boolean).join(" · ");

/** Four digits at the end, whatever else but digits comes after them. */
const endDigits = (text: string) => /(\d{4})\D*$/.exec(text)?.[1];
const last4 = ({ id, name }: FeedAccount) => endDigits(name) ?? endDigits(id);

/** What an account is called among others: with its last digits, or its balance, where others have the same name. */
export function accountLabel(account: FeedAccount, all: readonly FeedAccount[]): string {
  const base = baseOf(account);
  const alike = all.filter((other) => other.id !== account.id && baseOf(other) === base);
  if (alike.length === 0) return base;
  const digits = last4(account);
  if (digits && alike.every((other) => last4(other) !== digits)) return `${base} ••${digits}`;
  const { balanceCents, currency } = account;
  if (balanceCents === undefined || alike.some((other) => other.balanceCents === balanceCents)) return base;
  return `${base} · ${moneyIn(balanceCents, currency).replace(/\.00\b/, "")}`;
}

/** What an account is called below its institution's name, which need not be said again. */
export function labelWithin(account: FeedAccount, all: readonly FeedAccount[]): string {
  const label = accountLabel(account, all);
  const start = `${account.org} · `;
  return account.org && label.startsWith(start) ? label.slice(start.length) : label;
}

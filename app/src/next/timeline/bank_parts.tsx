import { ChangeNotifier } from "platform";
import type { AccountType, HoldingKind, LifeEvent } from "../../models/index.ts";

/** How an event is tied to an outside source, and whether that works. */
export interface LinkStatus {
  readonly link: "none" | "manual" | "checking" | "connected" | "problem";
  readonly message: string;
  readonly via: "feed" | "catalog" | "property";
}

export interface FeedAccount {
  readonly id: string;
  readonly name: string;
  /** The institution. */
  readonly org: string;
}

/*
 * The one place where the timeline meets the bank feed and the marks of outside sources. There is neither yet: nothing
 * is linked, and whatever draws a link draws nothing. Each name here gives way to the real one by being exported from it.
 */

class BankFeed extends ChangeNotifier {
  readonly linked: boolean = false;
  readonly busy: boolean = false;
  readonly needsBanks: boolean = false;
  readonly problem: string | undefined;
  readonly accounts: readonly FeedAccount[] = [];
  readonly account = (id: string | undefined) => this.accounts.find((account) => account.id === id);
  readonly labelOf = ({ name }: FeedAccount) => name;
  readonly problemFor = (_org: string): string | undefined => undefined;
  readonly check = async (): Promise<void> => {};
  readonly openBridge = (): void => {};
}

export const SimpleFin = { instance: new BankFeed() };

export const linksOf = (_event: LifeEvent): readonly LinkStatus[] => [];
export const catalogLinkFor = (_catalogId: string | undefined): LinkStatus | undefined => undefined;
export const propertyLink = (_address: string | undefined): LinkStatus | undefined => undefined;
export const inferAccountType = (_name: string, _kind: HoldingKind): AccountType | undefined => undefined;

export const LinkMark = (_: { status: LinkStatus }) => null;
export const LinkSymbol = (_: { status: LinkStatus; size: number }) => null;

/** Undefined while there is no such page. */
export const showConnectionsScreen: (() => Promise<void>) | undefined = undefined;
export const showAccount: ((event: LifeEvent) => Promise<void>) | undefined = undefined;

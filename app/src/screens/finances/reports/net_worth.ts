import { falling, memoLast, roundHalfAway, sorted } from "platform";
import { MonarchWallet } from "../../../insights/index.ts";
import type { CreditCard } from "../../../models/index.ts";
import {
  type FlowRow,
  type MonarchAccount,
  MonarchReports,
  type MonarchService,
  type PieNode,
  type PieReport,
} from "../../../monarch/index.ts";
import { linkAccountToCard } from "../../../widgets/monarch/cards/link_account_to_card.tsx";
import type { FlowSide } from "../charts/money_flow/flow_block.ts";

/** What the household owns and owes today, as far as it is the user's. */
export interface NetWorth {
  readonly assets: PieReport;
  readonly liabilities: PieReport;
  /** An overdrawn account counts here, but is in no group. */
  readonly totals: { readonly assets: number; readonly liabilities: number; readonly net: number };
  rowsFor(side: FlowSide, group?: PieNode, part?: PieNode): readonly FlowRow[];
}

/** It stays the same object until the bank data or the cards change. */
export const netWorthOf = (monarch: MonarchService, cards: readonly CreditCard[]): NetWorth =>
  netWorth(monarch.accounts, monarch.businessShareFractions, MonarchWallet.of(monarch), cards);

const netWorth = memoLast(
  (
    accounts: readonly MonarchAccount[],
    shares: ReadonlyMap<string, number>,
    wallet: MonarchWallet | undefined,
    cards: readonly CreditCard[],
  ): NetWorth => {
    const shown = MonarchReports.applyShares(accounts, shares);
    const counted = MonarchReports.netWorthAccounts(shown);
    const rowOf = (account: MonarchAccount, signed: boolean): FlowRow => {
      const card = wallet &&
        account.type === "credit" && { wallet, name: wallet.cardFor(account, cards)?.name };
      const share = MonarchReports.shareOf(account, shares);
      const amount = account.isAsset ? account.balance : MonarchReports.owed(account);
      return {
        title: account.name,
        detail: [
          card && (card.name === undefined ? "no Corvane card" : `Corvane: ${card.name}`),
          account.businessName,
          share !== 1 && `${roundHalfAway(share * 100)}% yours`,
          account.institution,
          account.typeLabel,
        ]
          .filter(Boolean)
          .join(" · "),
        amount: signed && !account.isAsset ? -amount : amount,
        ...(card && { onTap: () => void linkAccountToCard(account, card.wallet) }),
      };
    };
    const rowsOf = (isIn: (account: MonarchAccount) => boolean, signed = false) =>
      sorted(
        counted.filter(isIn).map((account) => rowOf(account, signed)),
        falling(({ amount }) => Math.abs(amount)),
      );
    return {
      assets: MonarchReports.netWorth(shown, false),
      liabilities: MonarchReports.netWorth(shown, true),
      totals: MonarchReports.netWorthTotals(shown),
      rowsFor(side, group, part) {
        if (!group) return [...rowsOf(({ isAsset }) => isAsset), ...rowsOf(({ isAsset }) => !isAsset, true)];
        return rowsOf((account) => {
          const place = MonarchReports.netWorthPlace(account);
          const isThere = account.isAsset === (side === "left") && place.group === group.id;
          return isThere && (!part || place.id === part.id);
        });
      },
    };
  },
);

import { MonarchWallet } from "../../../insights/index.ts";
import { type CreditCard, Formats } from "../../../models/index.ts";
import type { MonarchAccount } from "../../../monarch/index.ts";
import { MonarchLinkPanel } from "../monarch_link_panel.tsx";

interface Props {
  card: CreditCard;
  account: MonarchAccount | undefined;
  onTap: () => void;
}

/** The Monarch account that a card is linked to. */
export function MonarchLinkRow({ card, account, onTap }: Props) {
  if (account) {
    const facts = [account.institution, `balance ${Formats.money(Math.abs(account.balance))}`];
    const detail = facts.filter(Boolean).join(" · ");
    return <MonarchLinkPanel state="found" title={account.name} detail={detail} onTap={onTap} />;
  }
  if (!MonarchWallet.isLinked(card)) {
    return (
      <MonarchLinkPanel
        state="none"
        title="Not linked to Monarch"
        detail="Tap to pick its account"
        onTap={onTap}
      />
    );
  }
  const ending = MonarchWallet.last4Of(card.last4);
  return (
    <MonarchLinkPanel
      state="gone"
      title={ending ? `No Monarch account ends in ${ending}` : "Its Monarch account is gone"}
      detail="Tap to link another"
      onTap={onTap}
    />
  );
}

import { Specimen } from "orv_ui/gallery";
import { BonusProgress, FeeCharge, MonarchRecurring, PaymentMonarchCheck } from "../../insights/index.ts";
import { exampleCard, examplePayment, exampleSubscription } from "../../models/testing/examples.ts";
import {
  exampleAccount,
  exampleCategory,
  exampleStream,
  exampleTxn,
} from "../../monarch/testing/examples.ts";
import { fillMonarch } from "../../monarch/testing/fill_monarch.ts";
import { AnnualFeeCheck } from "./cards/annual_fee_check.tsx";
import { BonusProgressView } from "./cards/bonus_progress_view.tsx";
import { MonarchLinkMissing } from "./cards/monarch_link_missing.tsx";
import { MonarchLinkRow } from "./cards/monarch_link_row.tsx";
import { MonarchReviewHeading } from "./cards/monarch_review_heading.tsx";
import { MonarchBadge } from "./monarch_badge.tsx";
import { PaymentMonarchMark } from "./payments/payment_monarch_mark.tsx";
import { showPaymentMonarchSheet } from "./payments/payment_monarch_sheet.tsx";
import { SubscriptionMonarchSection } from "./subscriptions/subscription_monarch_section.tsx";
import { MonarchTxnChip } from "./transactions/monarch_txn_chip.tsx";
import { MonarchTxnTile } from "./transactions/monarch_txn_tile.tsx";

const account = exampleAccount({
  id: "travel",
  name: "Summit Travel",
  balance: -1234.5,
  institution: "Summit",
});
const charge = exampleTxn({
  accountId: "travel",
  plaidName: "CORNER SHOP #12 RALEIGH NC",
  pending: true,
  tags: [{ id: "1", name: "Household", color: "#19D2A5" }],
});
const refund = exampleTxn({
  id: "t2",
  amount: 25,
  merchant: "A very long name of a merchant that has a lot to say",
});
const fee = exampleTxn({ id: "t3", amount: -95, merchant: "Annual fee" });
const progress = { spent: 1200, required: 4000, partial: false, windowClosed: false };

const tunes = exampleTxn({ id: "t4", amount: -12, merchant: "Tunes", merchantId: "m2", date: "2026-12-20" });

const monarch = fillMonarch({
  accounts: [account],
  transactions: [charge, refund, tunes],
  categories: [exampleCategory()],
  streams: [exampleStream(), exampleStream({ id: "r2", name: "Gym", merchantId: "m3", isActive: false })],
});
const recurring = MonarchRecurring.of(monarch)!;
const payments = [20, 25, 30].map((amount, i) =>
  examplePayment({ amount, monarchTxnId: ["t1", "t1", "gone"][i] }),
);

const noAction = () => {};

export default function MonarchParts() {
  return (
    <>
      <Specimen name="The mark">
        {[40, 22, 18, 14, 13].map((size) => (
          <MonarchBadge key={size} size={size} />
        ))}
      </Specimen>
      <Specimen name="Transactions">
        {[charge, refund].map((txn) => (
          <MonarchTxnTile key={txn.id} txn={txn} />
        ))}
        <MonarchTxnChip txn={charge} />
      </Specimen>
      <Specimen name="The account of a card">
        <MonarchLinkRow card={exampleCard()} account={account} onTap={noAction} />
        <MonarchLinkRow card={exampleCard()} account={undefined} onTap={noAction} />
        <MonarchLinkRow card={exampleCard({ last4: "1234" })} account={undefined} onTap={noAction} />
        <MonarchLinkMissing name="Travel" onTap={noAction} />
      </Specimen>
      <Specimen name="The spending for a bonus">
        <BonusProgressView progress={new BonusProgress(progress)} />
        <BonusProgressView progress={new BonusProgress({ ...progress, windowClosed: true, partial: true })} />
        <BonusProgressView progress={new BonusProgress({ ...progress, spent: 4100 })} />
      </Specimen>
      <Specimen name="The charge of a subscription">
        {[undefined, "gone", "m2"].map((key) => (
          <SubscriptionMonarchSection
            key={key ?? "none"}
            recurring={recurring}
            name="Tunes"
            monarchKey={key}
            subscription={exampleSubscription({ monarchMerchantId: key })}
            onPick={noAction}
            onUseCost={noAction}
          />
        ))}
      </Specimen>
      <Specimen name="A payment beside its transaction">
        {payments.map((payment) => {
          const check = PaymentMonarchCheck.of(payment, monarch)!;
          const show = () => showPaymentMonarchSheet(check, noAction);
          return <PaymentMonarchMark key={payment.amount} check={check} onTap={show} />;
        })}
      </Specimen>
      <Specimen name="The annual fee">
        <AnnualFeeCheck fee={new FeeCharge({ charge: fee, refunded: 0 })} recorded={95} />
        <AnnualFeeCheck fee={new FeeCharge({ charge: fee, refunded: 95 })} recorded={undefined} />
        <AnnualFeeCheck fee={new FeeCharge({ charge: fee, refunded: 0 })} recorded={250} />
        <MonarchReviewHeading text="By category" />
      </Specimen>
    </>
  );
}

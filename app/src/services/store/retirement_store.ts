import { CorvaneDb } from "../../db/corvane_db.ts";
import { RetirementAccountInfo, RetirementMark, TaxPaymentMark } from "../../models/index.ts";
import { byKey } from "./by_key.ts";
import { oncePerRecord } from "./once_per_record.ts";
import { PropertyStore } from "./property_store.ts";

/** Answers about retirement accounts and tax payments. */
export abstract class RetirementStore extends PropertyStore {
  /** By account id. */
  get retirementAccounts(): ReadonlyMap<string, RetirementAccountInfo> {
    const all = this.records.all(RetirementAccountInfo);
    return this.records.view("retirementAccounts", [all], byKey("accountId"));
  }

  saveRetirementAccount(info: RetirementAccountInfo): Promise<void> {
    return this.write(CorvaneDb.retirementAccountRoute(info.accountId), info);
  }

  /** By transaction id. */
  get retirementMarks(): ReadonlyMap<string, RetirementMark> {
    return this.records.view("retirementMarks", [this.records.all(RetirementMark)], byKey("txnId"));
  }

  saveRetirementMark(mark: RetirementMark): Promise<void> {
    return this.write(CorvaneDb.retirementMarkRoute(mark.txnId), mark);
  }

  deleteRetirementMark(txnId: string): Promise<void> {
    return this.remove(CorvaneDb.retirementMarkRoute(txnId));
  }

  /** By transaction id. What somebody else claims is no tax payment of the person whose taxes are shown. */
  get paymentMarks(): ReadonlyMap<string, TaxPaymentMark> {
    const all = this.records.all(TaxPaymentMark);
    return this.records.view("paymentMarks", [all, this.taxpayer?.id], (marks, id) => {
      const seen = marks.filter((mark) => mark.taxpayerId === id || mark.kind !== "notTax");
      return byKey("txnId")(seen.map((mark) => (mark.taxpayerId === id ? mark : notTax(mark))));
    });
  }

  /** The answer is always that of the person whose taxes are shown. */
  savePaymentMark(mark: TaxPaymentMark): Promise<void> {
    const taxpayerId = this.taxpayer?.id ?? null;
    return this.write(CorvaneDb.paymentMarkRoute(mark.txnId), mark.copyWithJson({ taxpayerId }));
  }

  deletePaymentMark(txnId: string): Promise<void> {
    return this.remove(CorvaneDb.paymentMarkRoute(txnId));
  }
}

const notTax = oncePerRecord((mark: TaxPaymentMark) => mark.copyWith({ kind: "notTax" }));

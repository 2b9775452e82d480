import { rising, sorted } from "platform";
import { type DismissalKey, type Payment, type Service, value } from "../../models/index.ts";
import type { ExpenseCharge } from "../expenses/expense_charge.ts";
import { distanceTo } from "./distance_to.ts";
import type { HomeRecords } from "./home_records.ts";

/** A medical charge that the health savings account may pay back. */
export class HsaItem extends value<{ charge: ExpenseCharge; records: HomeRecords }>() {
  get key(): DismissalKey {
    return `hsa:${this.charge.txn.id}`;
  }

  /**
   * Whether there is any payment or bill that it could be; a tile asks that, and sorts nothing for it. The payment
   * that it most likely is counts also when it is for an expense of another kind.
   */
  get hasCandidates(): boolean {
    return this.charge.payment !== undefined || this.#unpaid.length > 0 || this.#unlinked.length > 0;
  }

  /** The medical payments without a link, the likeliest first. */
  get payments(): readonly Payment[] {
    return this.#byDistance(this.#unlinked);
  }

  /** The unpaid medical bills, the likeliest first. */
  get services(): readonly Service[] {
    return this.#byDistance(this.#unpaid);
  }

  get #unlinked(): readonly Payment[] {
    const medical = new Set(this.#services.map((service) => service.paymentId));
    return this.records.payments.filter(
      ({ id, monarchTxnId }) => monarchTxnId === undefined && medical.has(id),
    );
  }

  get #unpaid(): readonly Service[] {
    return this.#services.filter((service) => service.paymentId === undefined);
  }

  get #services(): readonly Service[] {
    return this.records.services.filter((service) => service.kind === "hsa");
  }

  #byDistance<R extends Payment | Service>(records: readonly R[]): readonly R[] {
    return sorted(
      records,
      rising((record) => distanceTo(this.charge.txn, record)),
    );
  }
}

import { CorvaneDb } from "../../db/corvane_db.ts";
import { type ExpenseGroup, ExpenseGroups, Payment, Reimbursement, Service } from "../../models/index.ts";
import { ReceiptStore } from "../receipt_store.ts";
import { WalletStore } from "./wallet_store.ts";

/** Expenses, the payments that settled them, and what was paid back. */
export abstract class ExpenseStore extends WalletStore {
  get services(): readonly Service[] {
    return this.records.all(Service);
  }

  get payments(): readonly Payment[] {
    return this.records.all(Payment);
  }

  get reimbursements(): readonly Reimbursement[] {
    return this.records.all(Reimbursement);
  }

  get expenseGroups(): readonly ExpenseGroup[] {
    return this.records.view("expenseGroups", [this.services, this.payments], ExpenseGroups.of);
  }

  service(id: string): Service | undefined {
    return this.get(CorvaneDb.serviceRoute(id), Service);
  }

  payment(id: string): Payment | undefined {
    return this.get(CorvaneDb.paymentRoute(id), Payment);
  }

  saveService(service: Service): Promise<void> {
    return this.write(CorvaneDb.serviceRoute(service.id), service);
  }

  /** What is in its receipts goes first, and no undo brings that back. */
  async deleteService(id: string): Promise<void> {
    const contents = new ReceiptStore(this.engine);
    for (const receipt of this.service(id)?.receiptList ?? []) await contents.delete(receipt);
    await this.remove(CorvaneDb.serviceRoute(id));
  }

  savePayment(payment: Payment): Promise<void> {
    return this.write(CorvaneDb.paymentRoute(payment.id), payment);
  }

  /** Saves a payment that settles exactly these expenses; any other that it settled is open again. */
  recordPayment(payment: Payment, services: readonly Service[]): Promise<void> {
    const settled = new Set(services.map((service) => service.id));
    return this.together((store) => {
      const released = store.#settledBy(payment).filter((service) => !settled.has(service.id));
      const added = services
        .map((service) => store.service(service.id) ?? service)
        .filter((service) => service.paymentId !== payment.id);
      return [
        store.savePayment(payment),
        ...store.#release(released),
        ...added.map((service) => store.saveService(service.copyWith({ paymentId: payment.id }))),
      ];
    });
  }

  /** Saves an edited expense together with a payment of these expenses, which may include it. */
  saveServiceAndPayment(service: Service, payment: Payment, services: readonly Service[]): Promise<void> {
    const isSettled = services.some((settled) => settled.id === service.id);
    return this.together((store) => [
      store.saveService(isSettled ? service.copyWith({ paymentId: payment.id }) : service),
      store.recordPayment(payment, services),
    ]);
  }

  /** The expenses that it settled are open again. */
  deletePayment(payment: Payment): Promise<void> {
    return this.together((store) => [
      ...store.#release(store.#settledBy(payment)),
      store.remove(CorvaneDb.paymentRoute(payment.id)),
    ]);
  }

  saveReimbursement(reimbursement: Reimbursement): Promise<void> {
    return this.write(CorvaneDb.reimbursementRoute(reimbursement.id), reimbursement);
  }

  deleteReimbursement(id: string): Promise<void> {
    return this.remove(CorvaneDb.reimbursementRoute(id));
  }

  #settledBy(payment: Payment): Service[] {
    return this.services.filter((service) => service.paymentId === payment.id);
  }

  #release(services: readonly Service[]): Promise<void>[] {
    return services.map((service) => this.patch(CorvaneDb.serviceRoute(service.id), { paymentId: null }));
  }
}

import { falling } from "platform";
import { CorvaneDb } from "../../db/corvane_db.ts";
import { PayStub, SaleLot, TaxAddress, W2, Workplace } from "../../models/index.ts";
import { byKey } from "./by_key.ts";
import { TaxpayerStore } from "./taxpayer_store.ts";

/** Where the person whose taxes are shown has lived and worked, and what they earned. Newest first. */
export abstract class IncomeStore extends TaxpayerStore {
  get taxAddresses(): readonly TaxAddress[] {
    return this.own(
      TaxAddress,
      falling((address) => address.from.toString()),
    );
  }

  saveTaxAddress(address: TaxAddress): Promise<void> {
    return this.writeOwn(CorvaneDb.taxAddressRoute(address.id), address);
  }

  deleteTaxAddress(id: string): Promise<void> {
    return this.remove(CorvaneDb.taxAddressRoute(id));
  }

  get workplaces(): readonly Workplace[] {
    return this.own(
      Workplace,
      falling((workplace) => workplace.from.toString()),
    );
  }

  saveWorkplace(workplace: Workplace): Promise<void> {
    return this.writeOwn(CorvaneDb.workplaceRoute(workplace.id), workplace);
  }

  deleteWorkplace(id: string): Promise<void> {
    return this.remove(CorvaneDb.workplaceRoute(id));
  }

  /** Within a year the highest wages come first. */
  get w2s(): readonly W2[] {
    return this.own(
      W2,
      falling((w2) => w2.year),
      falling((w2) => w2.wages),
    );
  }

  w2sFor(year: number): readonly W2[] {
    return this.w2s.filter((w2) => w2.year === year);
  }

  saveW2(w2: W2): Promise<void> {
    return this.writeOwn(CorvaneDb.w2Route(w2.id), w2);
  }

  deleteW2(id: string): Promise<void> {
    return this.remove(CorvaneDb.w2Route(id));
  }

  get payStubs(): readonly PayStub[] {
    return this.own(
      PayStub,
      falling((stub) => stub.payDate.toString()),
    );
  }

  payStubsFor(year: number): readonly PayStub[] {
    return this.payStubs.filter((stub) => stub.year === year);
  }

  savePayStub(stub: PayStub): Promise<void> {
    return this.writeOwn(CorvaneDb.payStubRoute(stub.id), stub);
  }

  deletePayStub(id: string): Promise<void> {
    return this.remove(CorvaneDb.payStubRoute(id));
  }

  /** By the id of the transaction that sold. */
  get saleLots(): ReadonlyMap<string, SaleLot> {
    return this.records.view("saleLots", [this.records.all(SaleLot)], byKey("txnId"));
  }

  saveSaleLot(lot: SaleLot): Promise<void> {
    return this.write(CorvaneDb.saleLotRoute(lot.txnId), lot);
  }

  deleteSaleLot(txnId: string): Promise<void> {
    return this.remove(CorvaneDb.saleLotRoute(txnId));
  }
}

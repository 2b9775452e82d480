import { DbEngine, LocalStorage } from "orv_db";
import { storeName } from "../app/src/auth/corvane_auth.ts";
import { CorvaneDb } from "../app/src/db/corvane_db.ts";
import { modelRegistry } from "../app/src/db/model_registry.ts";
import { storedExamples } from "../app/src/db/testing/stored_examples.ts";
import { TravelKind } from "../app/src/models/index.ts";

/** 5,000 records of a household that has used the app for years. */
const kinds: readonly [type: string, count: number, route: (id: string) => string][] = [
  ["CreditCard", 60, CorvaneDb.cardRoute],
  ["Subscription", 140, CorvaneDb.subscriptionRoute],
  ["Service", 1400, CorvaneDb.serviceRoute],
  ["Payment", 1200, CorvaneDb.paymentRoute],
  ["Reimbursement", 500, CorvaneDb.reimbursementRoute],
  ["BenefitUse", 900, CorvaneDb.benefitUseRoute],
  ["W2", 100, CorvaneDb.w2Route],
  ["PayStub", 400, CorvaneDb.payStubRoute],
  ["TravelAccount", 300, CorvaneDb.travelRoute],
];
const travelKinds = Object.keys(TravelKind);

/** Runs in a page of the app's address, before the app is first opened there. */
export default async function fill(): Promise<void> {
  const storage = await LocalStorage.create(storeName);
  const engine = new DbEngine({ device: "earlier", storage, registry: modelRegistry });
  await engine.load();
  const saved = kinds.flatMap(([type, count, route]) =>
    Array.from({ length: count }, (_, i) => {
      const record = { __dartModelType: type, ...storedExamples[type], id: `${i}` };
      const payload = type === "TravelAccount" ? { ...record, ...travel(i) } : record;
      return engine.apply({ type: "overwrite", route: route(`${i}`), payload });
    }),
  );
  await Promise.all(saved);
  await engine.dispose();
  await storage.close();
}

const travel = (i: number) => ({ name: `Account ${i}`, kind: travelKinds[i % 4], favorite: i === 1 });

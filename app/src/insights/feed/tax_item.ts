import { value } from "../../models/index.ts";

/** A question that the tax return leaves open. */
export interface TaxQuestion {
  readonly key: string;
}

export class TaxItem extends value<{ question: TaxQuestion }>() {
  get key(): string {
    return this.question.key;
  }
}

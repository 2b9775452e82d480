import { type DismissalKey, value } from "../../models/index.ts";
import type { TaxQuestion } from "../../tax/index.ts";

export class TaxItem extends value<{ question: TaxQuestion }>() {
  get key(): DismissalKey {
    return this.question.key;
  }
}

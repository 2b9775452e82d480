import { type LifeEvent, value } from "../../../models/index.ts";
import { Span } from "./span.ts";

/** An account with a bank, an issuer of cards or a lender. */
export class Holding extends value<{ opened: LifeEvent; closed: LifeEvent | undefined }>() {
  get span(): Span {
    return new Span({ start: this.opened.date, end: this.closed?.date });
  }

  get name(): string {
    return this.opened.accountName ?? "An account";
  }
}

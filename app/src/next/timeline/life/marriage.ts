import { type LifeEvent, value } from "../../../models/index.ts";
import { Span } from "./span.ts";

export class Marriage extends value<{ married: LifeEvent; ended: LifeEvent | undefined }>() {
  get span(): Span {
    return new Span({ start: this.married.date, end: this.ended?.date });
  }
}

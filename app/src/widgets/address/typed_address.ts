import { StreetAddress } from "../../catalog/index.ts";
import { value } from "../../models/index.ts";

/** A US address while it is typed. */
export class TypedAddress extends value<{
  street: string;
  city: string;
  zip: string;
  /** Two letters. */
  state: string | undefined;
  /**
   * The line as it was when its fields were last left: what the county's record is looked up for. Each look-up
   * costs money, so that none may be made for every letter of a street.
   */
  settled: string | undefined;
}>() {
  /** The fields of a stored address, whose state is stored beside it. */
  static of(line: string | undefined, state: string | undefined): TypedAddress {
    return new TypedAddress({ ...StreetAddress.parse(line), state, settled: line });
  }

  /** In one line, as it is stored; nothing without a street. */
  get line(): string | undefined {
    return new StreetAddress(this).compose(this.state);
  }

  /** While somebody types. */
  with(changes: { street?: string; city?: string; zip?: string; state?: string }): TypedAddress {
    return new TypedAddress({ ...this, ...changes });
  }

  /** Once they have left the fields. */
  asLeft(): TypedAddress {
    return new TypedAddress({ ...this, settled: this.line });
  }
}

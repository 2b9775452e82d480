/**
 * Whatever in a record may be the id of a transaction or an account in the bank data: fields of that name, and parts of
 * the keys under which answers and figures are kept.
 */
export function bankIdsIn(record: object): readonly string[] {
  const {
    txnId,
    monarchTxnId,
    accountId,
    monarchAccountId,
    monarchPropertyAccountId,
    monarchMortgageAccountId,
    jointAccounts = [],
    key,
    leftOut = [],
    amounts = {},
  } = record as Mentions;
  const fields = [
    txnId,
    monarchTxnId,
    accountId,
    monarchAccountId,
    monarchPropertyAccountId,
    monarchMortgageAccountId,
  ];
  return [
    ...fields,
    ...(jointAccounts ?? []),
    ...partsOf([key, ...(leftOut ?? []), ...Object.keys(amounts ?? {})]),
  ].filter((id) => typeof id === "string");
}

/** "tax:account:12" and "1099.12.interest" speak of an account, "ssa:34" and "ira.was.34" of a transaction. */
export const partsOf = (keys: readonly (string | null | undefined)[]): readonly string[] =>
  keys.flatMap((key) => key?.split(/[:.]/) ?? []);

type Mention = string | null | undefined;

/** The fields of all records that speak of the bank data; null where an update empties one. */
interface Mentions {
  readonly txnId?: Mention;
  readonly monarchTxnId?: Mention;
  readonly accountId?: Mention;
  readonly monarchAccountId?: Mention;
  readonly monarchPropertyAccountId?: Mention;
  readonly monarchMortgageAccountId?: Mention;
  readonly jointAccounts?: readonly string[] | null;
  readonly key?: Mention;
  readonly leftOut?: readonly string[] | null;
  readonly amounts?: object | null;
}

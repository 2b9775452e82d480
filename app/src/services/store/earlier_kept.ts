import {
  asDay,
  asMember,
  asNumber,
  asObject,
  asText,
  KeptBasis,
  KeptFlow,
  KeptHome,
  KeptMovement,
  KeptYear,
  RetirementFlow,
  type TaxYear,
} from "../../models/index.ts";

/**
 * What earlier releases kept of a year, as this one does. It counts until this one has kept something of the year itself,
 * which takes all of it over. The last of them had a record for it, those before had it among the amounts that people type,
 * and the basis of IRAs with the year after.
 */
export function earlierKept(
  kept: TaxYear | undefined,
  own: TaxYear | undefined,
  next: TaxYear | undefined,
): KeptYear | undefined {
  const figures = kept ? Object.entries(kept.amounts) : [...keptIn(own, among), ...keptIn(next, amongNext)];
  const year = kept?.year ?? own?.year ?? (next && next.year - 1);
  const updatedAt = (kept ?? own ?? next)?.updatedAt;
  if (figures.length === 0 || year === undefined || !updatedAt) return undefined;

  /** What stands under the keys of one kind, by the id in them. What is damaged counts as missing. */
  const under = <T>(key: RegExp, read: (value: unknown) => T | undefined): { [id: string]: T } =>
    Object.fromEntries(
      figures.flatMap(([name, value]) => {
        const [id, found] = [key.exec(name)?.[1], read(value)];
        return id === undefined || found === undefined ? [] : [[id, found]];
      }),
    );
  const bases = under(/^8606\.kept\.?(.*)$/, asNumber);
  const isOpen = (id: string) => bases[id === "" ? "open" : `${id}.open`] === 1 || undefined;
  return new KeptYear({
    year,
    homes: under(/^loan\.(.+)$/, homeIn),
    balances: under(/^ira\.left\.(.+)$/, asNumber),
    bases: Object.fromEntries(
      Object.entries(bases)
        .filter(([id]) => !/(^|\.)open$/.test(id))
        .map(([id, amount]) => [id, new KeptBasis({ amount, isOpen: isOpen(id) })]),
    ),
    flows: under(/^ira\.was\.(.+)$/, flowIn),
    movements: under(/^ira\.moved\.(.+)$/, movementIn),
    pensions: under(/^1099r\.(.+)\.paid$/, asNumber),
    updatedAt,
  });
}

const among = /^ira\.was\.|^1099r\..+\.paid$/;
const amongNext = /^8606\.kept/;
const keptIn = (taxYear: TaxYear | undefined, keys: RegExp) =>
  Object.entries(taxYear?.amounts ?? {}).filter(([key]) => keys.test(key));

function homeIn(json: unknown): KeptHome {
  const { interest, escrow, tax } = asObject(json);
  return new KeptHome({ interest: asNumber(interest), escrow: asNumber(escrow), tax: asNumber(tax) });
}

/** A contribution was kept as the year for which it counts, and what only changed accounts by a number. */
function flowIn(json: unknown): KeptFlow | undefined {
  const number = asNumber(json);
  if (number === undefined) return undefined;
  const flow = ([undefined, "rollover", "conversion", "internal"] as const)[number];
  return new KeptFlow(flow ? { flow } : { flow: "contribution", forYear: number });
}

function movementIn(json: unknown): KeptMovement | undefined {
  const from = asObject(json);
  const [accountId, date, amount] = [asText(from.account), asDay(from.date), asNumber(from.amount)];
  const flow = asMember(RetirementFlow, from.flow);
  if (accountId === undefined || !date || amount === undefined || !flow) return undefined;
  const [forYear, arrived] = [asNumber(from.year), asNumber(from.arrived)];
  return new KeptMovement({ accountId, date, amount, flow, forYear, arrived });
}

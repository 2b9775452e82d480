import { type AccountType, accountTypesOf, type HoldingKind } from "../../../models/index.ts";
import { asWords } from "./names_institution.ts";

/** What names of accounts say, in the order in which it is looked for. A blank ends a word. */
const spelled: readonly (readonly [part: string, type: AccountType])[] = [
  ["roth 401", "roth401k"],
  [" roth ", "rothIra"],
  [" sep ", "sepIra"],
  ["simple ira", "simpleIra"],
  [" ira ", "traditionalIra"],
  ["rollover", "traditionalIra"],
  ["401", "k401"],
  ["403", "k403b"],
  ["457", "plan457"],
  ["pension", "pension"],
  [" hsa ", "hsa"],
  ["health savings", "hsa"],
  ["529", "education"],
  ["education", "education"],
  ["college", "education"],
  ["heloc", "homeEquity"],
  ["home equity", "homeEquity"],
  ["mortgage", "mortgage"],
  ["home loan", "mortgage"],
  [" auto ", "auto"],
  [" car ", "auto"],
  ["vehicle", "auto"],
  ["student", "student"],
  ["money market", "moneyMarket"],
  [" mm ", "moneyMarket"],
  ["mmda", "moneyMarket"],
  [" cd ", "cd"],
  ["certificate", "cd"],
  ["checking", "checking"],
  [" chk ", "checking"],
  ["saving", "savings"],
  [" joint ", "joint"],
  ["brokerage", "individual"],
  [" individual ", "individual"],
  ["personal loan", "personal"],
];

/** The type that an account's name speaks of, if that goes with what kind of account it is. */
export function inferAccountType(name: string, kind: HoldingKind): AccountType | undefined {
  const words = asWords(name);
  const type = spelled.find(([part]) => words.includes(part))?.[1];
  return type && accountTypesOf(kind).includes(type) ? type : undefined;
}

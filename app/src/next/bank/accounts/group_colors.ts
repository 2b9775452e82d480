import type { AccountGroup } from "../../../models/index.ts";

export const groupColors: { readonly [group in AccountGroup]: string } = {
  bank: "#38BDF8",
  creditCard: "#A78BFA",
  investment: "#34D399",
  loan: "#F87171",
  retirement: "#FBBF24",
  realEstate: "#2DD4BF",
};

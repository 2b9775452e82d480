import { sum } from "platform";

/**
 * How much of each rental's net the federal return counts, as a function of the net. Profits count whole and
 * losses make up the rest, so that the parts add up to what the return has. Where there are only profits,
 * losses carried in lower all of them alike.
 */
export function rentalShares(nets: readonly number[], counted: number): (net: number) => number {
  const profits = sum(nets, (net) => Math.max(0, net));
  const losses = sum(nets, (net) => Math.max(0, -net));
  if (losses > 0) return (net) => (net > 0 ? net : (net * (profits - counted)) / losses);
  return (net) => (profits > 0 ? (net * counted) / profits : 0);
}

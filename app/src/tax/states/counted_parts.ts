import { sum } from "platform";

/**
 * How much of each result the federal return counts after its limit of losses, as a function of the result. Profits
 * count whole and losses make up the rest, so that the parts add up to what the return has. Where there are only
 * profits, losses carried in lower all of them alike.
 */
export function countedParts(results: readonly number[], counted: number): (result: number) => number {
  const profits = sum(results, (it) => Math.max(0, it));
  const losses = sum(results, (it) => Math.max(0, -it));
  if (losses > 0) return (it) => (it > 0 ? it : (it * (profits - counted)) / losses);
  return (it) => (profits > 0 ? (it * counted) / profits : 0);
}

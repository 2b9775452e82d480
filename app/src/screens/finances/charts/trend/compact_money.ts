/** Money on an axis: "$950", "$1.2k", "−$150k", "$2.5M". */
export function compactMoney(dollars: number): string {
  const size = Math.abs(dollars);
  const [count, unit] = size >= 1e6 ? [size / 1e6, "M"] : size >= 1000 ? [size / 1000, "k"] : [size, ""];
  const digits = count.toFixed(unit && count < 100 ? 1 : 0).replace(/\.0$/, "");
  return `${dollars < 0 ? "−" : ""}$${digits}${unit}`;
}

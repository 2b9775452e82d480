import { RewardRate } from "../../../models/index.ts";

/** Rates written as "Dining 3, All 1"; the text of each is its id, too. */
export const exampleRates = (text: string): readonly RewardRate[] =>
  text.split(", ").map((words) => {
    const [, category, rate] = /^(.*) ([\d.]+)$/.exec(words)!;
    return new RewardRate({ id: words, category: category!, rate: Number(rate) });
  });

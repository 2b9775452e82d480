import { sameMembers, sorted } from "platform";
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { type BenefitItem, creditOrder, type HomeFeed } from "../../../insights/index.ts";

/**
 * The credits to use, and those that were used up while somebody looks: they stay in their place until the tab is left,
 * so that nothing jumps away under a finger.
 */
export function useCreditsShown({ credits, creditsDone }: HomeFeed): readonly BenefitItem[] {
  const [seen, setSeen] = useState<ReadonlySet<string>>(new Set());
  const open = credits.map(({ key }) => key);
  const latest = useRef(open);
  latest.current = open;
  // A hidden tab has no effects: this runs whenever it is shown again, mostly with the same credits.
  useLayoutEffect(() => {
    setSeen((seen) => (sameMembers([...seen], latest.current) ? seen : new Set(latest.current)));
  }, []);
  useEffect(() => {
    setSeen((seen) => (open.every((key) => seen.has(key)) ? seen : new Set([...seen, ...open])));
  });
  const stays = ({ key }: BenefitItem) => seen.has(key);
  return sorted([...credits, ...creditsDone.filter(stays)], ...creditOrder);
}

import CardIcon from "@mui/icons-material/CreditCard";
import { OrvRow } from "orv_ui";
import { roundHalfAway } from "platform";
import type { CardEarnings } from "../../../insights/index.ts";
import { Formats, RewardKind } from "../../../models/index.ts";
import { backRate, wholeDollars } from "./reward_words.ts";

/** What a card earned, in what it gives: dollars, points or miles. */
export function CardEarningsRow({ earnings }: { earnings: CardEarnings }) {
  const { card, spend, units } = earnings;
  const amount = roundHalfAway(units);
  return (
    <OrvRow
      icon={<CardIcon />}
      title={card.name}
      detail={`${wholeDollars(spend)} spent · ${backRate(earnings)}% back`}
      amount={card.rewardKind === "cash" ? Formats.money(amount) : RewardKind[card.rewardKind].amount(amount)}
    />
  );
}

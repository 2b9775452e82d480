import { CardColor, type CreditCard } from "../models/index.ts";

interface CardLook {
  /** For `background`: the card's colour with some light on it. */
  readonly surface: string | undefined;
  readonly border: string | undefined;
}

/**
 * What a card is drawn in, wherever it appears; nothing for one without a colour, which looks as the app does. A closed
 * one has faded halfway into the app.
 */
export function cardLook({ tint, closedAt }: CreditCard): CardLook {
  if (!tint) return { surface: undefined, border: undefined };
  const { fill, border, swatch } = CardColor[tint];
  const faded = (shade: string, into: string) => (closedAt ? `color-mix(in srgb, ${shade}, ${into})` : shade);
  const light = `color-mix(in srgb, ${swatch} ${closedAt ? 6 : 18}%, transparent)`;
  return {
    surface: `radial-gradient(90% 120% at 100% 0, ${light}, transparent 70%) ${faded(fill, "var(--orv-surface)")}`,
    border: faded(border, "var(--orv-border)"),
  };
}

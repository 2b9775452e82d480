import { CardColor, type CreditCard } from "../models/index.ts";

interface CardLook {
  /** Of its surface and its edge; both undefined for a card without a colour, which looks as the app does. */
  readonly fill: string | undefined;
  readonly border: string | undefined;
  /** The fill with some light on it, for a tile that looks like the card itself. */
  readonly surface: string | undefined;
  /** The strongest shade of its colour, for what is small. */
  readonly accent: string;
}

/** What a card is drawn in, wherever it appears. A closed one has faded halfway into the app. */
export function cardLook({ tint, closedAt }: CreditCard): CardLook {
  if (!tint) return { fill: undefined, border: undefined, surface: undefined, accent: "var(--orv-accent)" };
  const { fill, border, swatch } = CardColor[tint];
  const faded = (shade: string, into: string) => (closedAt ? `color-mix(in srgb, ${shade}, ${into})` : shade);
  const shade = faded(fill, "var(--orv-surface)");
  const light = `color-mix(in srgb, ${swatch} ${closedAt ? 6 : 18}%, transparent)`;
  return {
    fill: shade,
    border: faded(border, "var(--orv-border)"),
    surface: `radial-gradient(90% 120% at 100% 0, ${light}, transparent 70%) ${shade}`,
    accent: swatch,
  };
}

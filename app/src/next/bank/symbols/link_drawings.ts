import type { LinkStatus, Via } from "../links/link_status.ts";

const bank = "M4 9.5 12 5l8 4.5zM6.5 12.5v4M12 12.5v4M17.5 12.5v4M4.5 19.5h15";
const card = "M5 6h14a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V8a2 2 0 0 1 2-2zM3 10h18M6.5 14.5h3";
const house = "M4 11.5 12 5l8 6.5M6 10v9h12v-9M10 19v-5h4v5";
const pencil = "M4.5 19.5 5.5 15 16 4.5l3.5 3.5L9 18.5zM13.5 7l3.5 3.5";

/** The same with a gap, through which a line goes. */
const linked: { readonly [via in Via]: string } = { feed: bank, catalog: card, property: house };
const cut = "M3.5 3.5l17 17";

export function drawingOf({ link, via }: LinkStatus): string {
  if (link === "manual") return pencil;
  return link === "connected" || link === "checking" ? linked[via] : linked[via] + cut;
}

export { CardId } from "./card_id.ts";
export { Formats } from "./formats.ts";

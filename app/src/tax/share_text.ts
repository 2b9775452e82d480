import { Formats } from "../models/index.ts";

/** A part of a property as people say it: "50%", "33.3%". */
export const shareText = (share: number): string => Formats.percent(Math.round(share * 1000) / 10);

import { oncePerKey } from "platform";

const endings = /( (inc|incorporated|corp|corporation|co|company|llc|llp|lp|pllc|pc|plc|ltd|limited))+$/;

/**
 * Employers are the same whatever the capitals and signs in the name, and whether it says how they are set up: a W-2
 * is from "BRIGHTWATER HEALTH INC" where the paystub says "Brightwater Health".
 */
export const employerKey = oncePerKey((employer: string): string => {
  const words = employer
    .toLowerCase()
    .replaceAll("&", " and ")
    .replaceAll(/['’.]/g, "")
    .replaceAll(/[^\p{L}\p{N}]+/gu, " ")
    .trim();
  return words.replace(endings, "") || employer.trim().toLowerCase();
});

import { oncePerRecord } from "platform";
import type { MonarchAccount, MonarchCategory } from "../../monarch/index.ts";

/** Beginnings of words: "Student Loans" are no dentist's. Only "Telemedicine" and "Physiotherapy" end in theirs. */
const medicalWords =
  /\b(dent|doctor|physician|pharm|prescri|vision|optom|optic|eye\s*care|hospital|clinic|health\s*care|lab\b|urgent)|medic|therap/i;
const otherWords = /\b(fitness|gym|sport|spa\b|beauty|personal\s*care|pet|vet)/i;
const hsaWords = /\bhsa\b|health\s*savings|healthequity|optum\s*bank|hsa\s*bank|lively|further\s*hsa/i;

/** Whether a category, or else its group, is named like something that a health savings account pays back. */
export const isMedical = oncePerRecord(
  ({ name, groupName }: MonarchCategory): boolean =>
    !otherWords.test(name) && (medicalWords.test(name) || medicalWords.test(groupName)),
);

export const isHsaAccount = oncePerRecord(
  ({ name, subtype = "" }: MonarchAccount): boolean =>
    hsaWords.test(name) || subtype.includes("hsa") || subtype.includes("health"),
);

export const namesHsa = (text: string): boolean => hsaWords.test(text);

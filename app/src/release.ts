import { AppRelease } from "orv_version";

export const appName = "Corvane";
export const tagline = "Your cards and travel numbers, synced across devices";
export const release = new AppRelease("27.1.3.1", "2027-01-03T17:30:00Z");

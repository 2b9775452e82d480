import { AppRelease } from "orv_version";

export const appName = "Corvane";
export const tagline = "Your cards and travel numbers, synced across devices";
export const release = new AppRelease("27.1.3.0", "2027-01-03T12:15:00Z");

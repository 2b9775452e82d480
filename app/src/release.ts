import { AppRelease } from "orv_version";

export const appName = "Corvane";
export const tagline = "Your cards and travel numbers, synced across devices";
export const release = new AppRelease("27.1.2.1", "2027-01-02T08:45:00Z");

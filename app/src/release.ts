import { AppRelease } from "orv_version";

export const appName = "Corvane";
export const tagline = "Your cards and travel numbers, synced across devices";
export const release = new AppRelease("26.12.15.0", "2026-12-15T16:53:16-05:00");

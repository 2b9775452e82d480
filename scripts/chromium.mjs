import { findProgram } from "./programs.mjs";

const names = ["chromium", "chromium-browser", "google-chrome-stable", "google-chrome"];

/** Where Chromium stands: the setting CHROMIUM, else the first one on the path, else undefined. */
export function chromiumPath() {
  return process.env.CHROMIUM || names.map(findProgram).find(Boolean);
}

import { spawnSync } from "node:child_process";
import { chromiumPath } from "./chromium.mjs";

const missing =
  "The tests need Chromium. Install it with your system's package manager, or set CHROMIUM to its path.";

/** Brings Chromium where it is missing and the system's package manager can be used without a password. */
export function installChromium() {
  if (chromiumPath()) return;
  console.log("Installing Chromium …");
  const installed = apt("update") && apt("install", "--yes", "chromium") && chromiumPath();
  if (installed) return;
  console.error(missing);
  process.exit(1);
}

function apt(...order) {
  const asRoot = process.getuid?.() === 0 ? [] : ["sudo", "--non-interactive"];
  const [program, ...rest] = [...asRoot, "apt-get", "--quiet=2", ...order];
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  return spawnSync(program, rest, { env, stdio: ["ignore", "inherit", "inherit"] }).status === 0;
}

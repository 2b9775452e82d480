import { spawnSync } from "node:child_process";
import { chromiumPath } from "./chromium.mjs";
import { findProgram } from "./programs.mjs";

/** Each by the name of its package. Without the last two, the test of the real Back key is left out. */
const tools = {
  chromium: chromiumPath,
  xvfb: () => findProgram("Xvfb"),
  xdotool: () => findProgram("xdotool"),
};

/** Brings what the tests need and the system lacks, where its package manager asks for no password. */
export function installTestTools() {
  const missing = Object.keys(tools).filter((name) => !tools[name]());
  if (missing.length > 0) install(missing);
  if (chromiumPath()) return;
  console.error("The tests need Chromium: install it, or set CHROMIUM to the path of its program.");
  process.exit(1);
}

function install(packages) {
  const asRoot = process.getuid?.() === 0 ? [] : ["sudo", "--non-interactive"];
  const apt = [...asRoot, "apt-get", "--quiet=2"];
  if (!findProgram("apt-get") || !run([...asRoot, "true"])) return;
  console.log(`Installing ${packages.join(", ")} …`);
  if (run([...apt, "update"])) run([...apt, "install", "--yes", ...packages]);
}

function run([program, ...options]) {
  const env = { ...process.env, DEBIAN_FRONTEND: "noninteractive" };
  return spawnSync(program, options, { env, stdio: "ignore" }).status === 0;
}

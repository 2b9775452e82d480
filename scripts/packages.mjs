import { spawnSync } from "node:child_process";
import { existsSync, readFileSync } from "node:fs";

const installedList = "node_modules/.package-lock.json";

/** Brings the packages that package-lock.json names, unless they are there already. */
export function installPackages() {
  if (allInstalled()) return;
  console.log("Installing packages …");
  // "ci" starts from nothing; "install" leaves alone what another program may be using.
  const how = existsSync(installedList) ? "install" : "ci";
  const options = ["--include=dev", "--no-audit", "--no-fund", "--loglevel=error"];
  const { status } = spawnSync("npm", [how, ...options], { stdio: ["ignore", "inherit", "inherit"] });
  if (status === 0) return;
  console.error("The packages could not be installed: npm says why above.");
  process.exit(1);
}

function allInstalled() {
  if (!existsSync(installedList)) return false;
  const installed = packagesIn(installedList);
  return Object.entries(packagesIn("package-lock.json")).every(
    ([path, { version, optional }]) => path === "" || optional || installed[path]?.version === version,
  );
}

function packagesIn(list) {
  return JSON.parse(readFileSync(list, "utf8")).packages;
}

import { installPackages } from "./packages.mjs";

process.chdir(`${import.meta.dirname}/..`);
installPackages();
await import("./build.mjs");
await import("../dist/host/main.js");

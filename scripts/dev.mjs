import { installPackages } from "./packages.mjs";

/** The app as its developers use it: every change shows at once. PORT is the port to listen on. */
process.chdir(`${import.meta.dirname}/..`);
installPackages();
const { createServer } = await import("vite");
const server = await createServer({ configFile: "scripts/workshop/vite.config.ts" });
await server.listen();
server.printUrls();

import { installPackages } from "./packages.mjs";
import { installBrowsers } from "./tools.mjs";

const help = `Tries the app in Chromium, in WebKit, which is Safari's engine, and in Firefox.

  npm run browsers                            goes through the built app, then takes pictures of all tabs
  npm run browsers cards "Add card"           only takes a picture after these steps, as "npm run look" does
  npm run browsers accounts layout=next width=1280

All three stand beside each other in one picture.`;

process.chdir(`${import.meta.dirname}/..`);
const words = process.argv.slice(2);
if (words[0] === "help") console.log(help);
else {
  installPackages();
  installBrowsers();
  const { takePictures } = await import("./browsers/pictures.mjs");
  const succeeded = words.length > 0 ? await takePictures(words) : await tryAll(takePictures);
  process.exitCode = succeeded ? 0 : 1;
}

async function tryAll(takePictures) {
  process.env.NODE_ENV = "production";
  await import("./build.mjs");
  const { journeyEverywhere } = await import("./browsers/journey.mjs");
  const results = [await journeyEverywhere(), await takePictures([]), await takePictures(["layout=next"])];
  return results.every(Boolean);
}

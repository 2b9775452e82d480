import { installPackages } from "./packages.mjs";

const help = `Saves pictures of the app with its household in it: on a phone, with the keyboard open, with text twice as
large, and on a desktop.

  npm run look cards                            a tab
  npm run look cards "Add card" "Name=Anchor"   taps what has that name, then types into a field
  npm run look travel household=many            with another household: usual, many, messy, empty or none
  npm run look accounts layout=next             the second layout
  npm run look travel "Add travel account" Airline height=2000 key=Escape
  npm run look expenses "Pay Rex" width=1280    taps in a wide window, where other editors may open

Names are those that a screen reader reads out; the end of one may be left out.`;

process.chdir(`${import.meta.dirname}/..`);
if (process.argv.length < 3) console.log(help);
else {
  installPackages();
  const { look } = await import("./look/look.mjs");
  process.exitCode = (await look(process.argv.slice(2))) ? 0 : 1;
}

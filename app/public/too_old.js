// Every browser can read this file, and so tell its user when it can't read the app.
window.onerror = (message) => {
  // Once something is shown, the app has been read: then it is an extension's script, or a text that is no JSON.
  if (!/SyntaxError/.test(message) || document.getElementById("root").firstChild) return;
  try {
    fetchAnew();
  } catch (_) {
    sayTooOld(); // an old browser indeed
  }
};

function sayTooOld() {
  document.getElementById("too_old").hidden = false;
}

// A file that came while a build was being copied in is damaged, and a browser keeps it for a year. So before the
// browser is to blame, all are fetched anew; only when none of them has changed, that helps no more.
function fetchAnew() {
  const files = performance.getEntriesByType("resource").map(({ name }) => name);
  const own = files.filter((name) => name.startsWith(`${location.origin}/assets/`));
  const read = (name, cache) => fetch(name, { cache }).then((answer) => answer.text());
  const hasChanged = (name) =>
    read(name, "force-cache").then((before) => read(name, "reload").then((now) => now !== before));
  Promise.all(own.map(hasChanged)).then(
    (changes) => (changes.includes(true) ? location.reload() : sayTooOld()),
    sayTooOld,
  );
}

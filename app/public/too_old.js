// Every browser can read this file, and so tell its user when it can't read the app.
window.onerror = (message) => {
  // Once something is shown, the app has been read: then it is an extension's script, or a text that is no JSON.
  if (!/SyntaxError/.test(message) || document.getElementById("root").firstChild) return;
  try {
    if (fetchAnew()) return;
  } catch (_) {
    // An old browser indeed, or one that keeps no note of it and would go on for ever.
  }
  sayTooOld();
};

function sayTooOld() {
  document.getElementById("too_old").hidden = false;
}

// A file that came while a build was being copied in is damaged, and a browser keeps it for a year. So before the
// browser is to blame, all are fetched anew; within a minute that helps no more.
function fetchAnew() {
  const key = "corvane.fetched anew";
  if (Date.now() - sessionStorage.getItem(key) < 60000) return false;
  sessionStorage.setItem(key, Date.now());
  const files = performance.getEntriesByType("resource").map(({ name }) => name);
  const own = files.filter((name) => name.startsWith(`${location.origin}/assets/`));
  Promise.all(own.map((name) => fetch(name, { cache: "reload" }))).then(() => location.reload(), sayTooOld);
  return true;
}

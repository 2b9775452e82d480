// Every browser can read this file, and so tell its user when it can't read the app.
window.onerror = (message) => {
  if (/SyntaxError/.test(message)) document.getElementById("too_old").hidden = false;
};

/** Only after the first screen, so that fetching the whole app doesn't hold that one up. */
function keepForOfflineUse() {
  navigator.serviceWorker
    ?.register("/service_worker.js")
    .catch((error) => console.warn("The app won't open offline: ", error));
}

if (import.meta.env.PROD) addEventListener("load", keepForOfflineUse);

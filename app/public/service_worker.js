/*
 * Keeps the app usable offline, and installs a new build when the app asks for it.
 *
 * Browsers install a service worker as soon as its bytes differ, so nothing of a build may stand here: what
 * belongs to one is in the host's list "/apk". Every build has a cache of its own. A tab stays with the build
 * that it started with. A build is removed when it is neither current nor staged and no tab runs it.
 */

self.addEventListener("install", (event) => event.waitUntil(install()));
self.addEventListener("activate", (event) => event.waitUntil(self.clients.claim()));
self.addEventListener("fetch", answerRequest);
self.addEventListener("message", answerCall);

/** The first time only: a later version of this worker finds a build, and leaves it alone. */
async function install() {
  if (!(await notes.read("current"))) {
    const build = await calls.stage({ url: "/apk" });
    for (const tab of await self.clients.matchAll({ includeUncontrolled: true }))
      await noteTab(tab.id, build);
    await calls.commit({ session: build });
  }
  await self.skipWaiting();
}

// Requests of the pages

function answerRequest(event) {
  const { method, mode, url } = event.request;
  const { origin, pathname } = new URL(url);
  if (method !== "GET" || origin !== self.location.origin) return;
  // Files other than pages are named by a hash of their content, so any build's will do.
  const kept = mode === "navigate" ? openPage(event, pathname) : caches.match(pathname);
  event.respondWith(kept.catch(() => undefined).then((answer) => answer ?? askHost(event, pathname)));
}

async function openPage(event, pathname) {
  const path = pathname === "/" ? "/index.html" : pathname;
  const build = await notes.read("current");
  await noteTab(event.resultingClientId, build);
  const page = await caches.match(path, { cacheName: buildName(build) });
  if (page) event.waitUntil(renewHeaders(build, path, page.clone()));
  return page;
}

/**
 * For what is in no build, such as the host's settings, and for what the browser has lost of one. When the host
 * has moved on and lacks it as well, the rest of that build goes, so that the next start takes the host's.
 */
async function askHost({ request, clientId }, path) {
  const answer = await fetch(request);
  const isLost = answer.status === 404 && path.startsWith("/assets/");
  if (isLost) await caches.delete(buildName(await notes.read(tabNote(clientId))));
  return answer;
}

/** The content policy follows the host's settings, so a page's headers can change while the build stays. */
async function renewHeaders(build, path, page) {
  const fresh = await fetch(path, { cache: "reload" }).catch(() => undefined);
  const same = fresh?.ok && (await fresh.clone().text()) === (await page.text());
  if (same) await (await openBuild(build)).put(path, fresh);
}

// Calls of the updater: a method with what it needs, and a port for { done, total }, { answer } and { error }

function answerCall(event) {
  const [port] = event.ports;
  const { channel, method, ...given } = event.data;
  if (channel !== "orv_update") return;
  const progress = (done, total) => port.postMessage({ done, total });
  event.waitUntil(
    Promise.resolve(calls[method](given, progress, event.source)).then(
      (answer) => port.postMessage({ answer }),
      (error) => port.postMessage({ error: error.message }),
    ),
  );
}

const calls = {
  /** Asked by every tab once it runs. By then a tab that was reloaded has let go of its old build. */
  async info(_given, _progress, tab) {
    await removeOldBuilds();
    const { saveData, type } = navigator.connection ?? {};
    const build = (await notes.read(tabNote(tab.id))) ?? (await notes.read("current"));
    const isKept = await caches.has(buildName(build)); // one that the browser has lost is to be fetched again
    return { versionCode: isKept ? build : 0, metered: saveData === true || type === "cellular" };
  },

  /** Fetches what is missing of the build listed at `url`, and gives its version code. */
  stage: ({ url }, progress) =>
    navigator.locks.request("stage", async () => {
      const { versionCode, files } = await (await fetchFile(url)).json();
      await notes.write("staged", versionCode);
      const build = await openBuild(versionCode);
      const total = files.reduce((sum, { size }) => sum + size, 0);
      let done = 0;
      const fetchOne = async ({ path, size, integrity }) => {
        if (!(await build.match(path))) await build.put(path, await fetchFile(path, integrity));
        done += size;
        progress?.(done, total);
      };
      const results = await Promise.allSettled(files.map(fetchOne));
      const failure = results.find(({ status }) => status === "rejected")?.reason;
      // On a full disk the records need the room. After any other failure the next try goes on from here.
      if (failure?.name === "QuotaExceededError") for (const { path } of files) await build.delete(path);
      if (failure) throw failure;
      return versionCode;
    }),

  async commit({ session }) {
    if (session !== (await notes.read("staged"))) throw new Error("Another build has been staged since then");
    await notes.write("current", session);
    await removeOldBuilds();
  },
};

/**
 * With the hash of its content: a host that has moved on to another build must not mix the two. The second try is
 * for a file that came when only half of it was there, and that the browser's own cache would give for a year.
 */
async function fetchFile(path, integrity = "") {
  const response = await fetch(path, { integrity }).catch(() => fetch(path, { integrity, cache: "reload" }));
  if (!response.ok) throw new Error(`${path} was answered with ${response.status}`);
  return response;
}

// Builds, and notes about them: the "current" one, the "staged" one, and which one each tab runs

const buildName = (build) => `build ${build}`;
const openBuild = (build) => caches.open(buildName(build));

const tabNote = (id) => `tab/${id}`;
/** On a full disk nothing can be noted, and the app has to open all the same. */
const noteTab = (id, build) => notes.write(tabNote(id), build).catch(() => {});

const notes = {
  site: "https://notes.invalid/", // a cache keeps everything under an address
  open: () => caches.open("notes"),
  read: async (name) => (await (await notes.open()).match(notes.site + name))?.json(),
  write: async (name, value) => (await notes.open()).put(notes.site + name, Response.json(value)),
  remove: async (name) => (await notes.open()).delete(notes.site + name),
  names: async () => (await (await notes.open()).keys()).map(({ url }) => url.slice(notes.site.length)),
};

async function removeOldBuilds() {
  const names = await caches.keys(); // first of all: a build that is staged meanwhile has its note before its cache
  const used = [await notes.read("current"), await notes.read("staged")];
  for (const name of await notes.names()) {
    if (!name.startsWith(tabNote(""))) continue;
    if (await self.clients.get(name.slice(tabNote("").length))) used.push(await notes.read(name));
    else await notes.remove(name);
  }
  const kept = ["notes", ...used.map(buildName)];
  for (const name of names) if (!kept.includes(name)) await caches.delete(name);
}

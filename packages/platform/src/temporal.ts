/** Brings `Temporal` to the engines that lack it, before anything else runs. */
if (!("Temporal" in globalThis)) await import("temporal-polyfill/global");

export {};

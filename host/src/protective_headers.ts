import { addressesForApp, type Settings } from "./settings.ts";

/** Of an empty style tag: Material's style engine adds one and fills it from script, which is allowed. */
const emptyStyle = "'sha256-47DEQpj8HBSa+/TImW+5JCeuQeRkm5NMpJWZG3hSuFU='";

/**
 * What a browser lets the app do. "upgrade-insecure-requests" is left out on purpose: over plain HTTP it
 * leaves a blank page.
 */
export function protectiveHeaders(settings: Settings): { readonly [name: string]: string } {
  const policy = {
    "default-src": ["'self'"],
    "script-src": ["'self'"],
    "style-src": ["'self'", emptyStyle],
    "img-src": ["'self'", "data:", "blob:", "https://*.googleusercontent.com"],
    "connect-src": ["'self'", ...addressesForApp(settings)],
    "object-src": ["'none'"],
    "base-uri": ["'none'"],
    "form-action": ["'self'"],
    "frame-ancestors": ["'none'"],
  };
  return {
    "content-security-policy": Object.entries(policy)
      .map(([part, sources]) => [part, ...sources].join(" "))
      .join("; "),
    "cross-origin-opener-policy": "same-origin-allow-popups", // the sign-in pop-up answers to the app
    "x-content-type-options": "nosniff",
    "referrer-policy": "same-origin",
  };
}

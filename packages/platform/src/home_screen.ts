/** Whether the app was opened from the Home Screen of an iPhone or iPad; undefined on all other devices. */
export function isOnHomeScreen(): boolean | undefined {
  return (navigator as { standalone?: boolean }).standalone;
}

/**
 * Safari deletes what a site keeps on the device after seven days of use without a visit to it, unless it was added to
 * this place. Undefined where it is opened from there, and in browsers that delete nothing.
 */
export function placeThatKeepsData(): "Home Screen" | "Dock" | undefined {
  if (isOnHomeScreen() === false) return "Home Screen";
  const isOnMac = /Macintosh.* Version\/.* Safari\//.test(navigator.userAgent);
  return isOnMac && !matchMedia("(display-mode: standalone)").matches ? "Dock" : undefined;
}

/**
 * Opens a web address in a new tab that has no access to this one. It has to be called while the
 * user's tap is handled. False when the address is not http or https, or the browser refused.
 */
export async function openLink(address: string): Promise<boolean> {
  if (!/^https?:\/\//i.test(address) || !URL.canParse(address)) return false;
  // With "noopener" the browser would never tell whether the tab was opened.
  const tab = window.open("", "_blank");
  if (!tab) return false;
  tab.opener = null;
  tab.location.replace(address);
  return true;
}

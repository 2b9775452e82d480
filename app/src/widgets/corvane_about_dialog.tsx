export function openAboutDialog() {}

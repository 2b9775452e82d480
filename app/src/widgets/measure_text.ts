let ruler: HTMLElement | undefined;

/** How wide a text is on one line, with the user's own text size. What `font` is, CSS says: "600 0.75rem var(--orv-font-mono)". */
export function measureText(text: string, font: string): number {
  if (!ruler) {
    ruler = document.createElement("span");
    ruler.ariaHidden = "true";
    Object.assign(ruler.style, { position: "absolute", visibility: "hidden", whiteSpace: "pre" });
  }
  ruler.style.font = font;
  ruler.textContent = text;
  document.body.append(ruler);
  const { width } = ruler.getBoundingClientRect();
  ruler.remove();
  return width;
}

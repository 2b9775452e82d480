let ruler: HTMLElement | undefined;

/** The width of a text on one line, in pixels. `font` is as in CSS: "600 0.75rem sans-serif". */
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

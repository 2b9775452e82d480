export function CorvaneProfileAction() {
  return null;
}

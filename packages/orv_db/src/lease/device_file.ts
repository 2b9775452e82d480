/** The file that names this device; it is made with the store and goes with it. */
export const deviceFile = "device.json";

/** A writer's id names files, where a dot would end it. */
export const sanitize = (id: string) => id.replaceAll(".", "-");

/** The device's id in the text of its file; undefined when there is none. */
export function readBaseId(text: string | undefined): string | undefined {
  try {
    const { baseId } = JSON.parse(text ?? "{}") ?? {};
    return typeof baseId === "string" && baseId !== "" ? sanitize(baseId) : undefined;
  } catch {
    return undefined;
  }
}

/** Whether the writer is one of the device's: its first tab, a further one, or one of long ago. */
export function isWriterOf(baseId: string, writer: string): boolean {
  return writer === baseId || writer.startsWith(`${baseId}_`);
}

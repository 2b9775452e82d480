import { readJsonObject } from "platform";

/** The file that names this device; it is made with the store and goes with it. */
export const deviceFile = "device.json";

/** A writer's id names files, where a dot would end it. */
const sanitize = (id: string) => id.replaceAll(".", "-");

/** The device's id in the text of its file; undefined when there is none. */
export function readBaseId(text: string | undefined): string | undefined {
  const { baseId } = readJsonObject(text) ?? {};
  return typeof baseId === "string" && baseId !== "" ? sanitize(baseId) : undefined;
}

const suffix = /_([1-9]|[12]\d|3[01]|[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12})$/;

/** The device that a writer belongs to: its tabs are told apart by what follows the device's id. */
export const deviceOf = (writer: string) => writer.replace(suffix, "");

import { holdTabLock, type TabLock } from "platform";
import type { SharedStorage } from "../storage/storage.ts";
import { deviceFile, readBaseId } from "./device_file.ts";

const slots = 32;

/**
 * Who this tab is when it writes. No two running tabs have the same id: the first one takes the device's
 * own, each further one the next free number behind it, and holds its lock until it ends.
 */
export class DeviceIdentity {
  readonly id: string;

  constructor(id: string) {
    this.id = id;
  }

  /** `namespace` keeps the locks of different stores apart. */
  static async resolve(
    storage: SharedStorage,
    namespace: string,
    hold: (name: string) => Promise<TabLock> = holdTabLock,
  ): Promise<DeviceIdentity> {
    const baseId = await readOrCreateBaseId(storage);
    for (let slot = 0; slot < slots; slot++) {
      const id = slot === 0 ? baseId : `${baseId}_${slot}`;
      const outcome = await hold(`${namespace}-writer-${id}`);
      if (outcome === "held") return new DeviceIdentity(id);
      if (outcome === "unsupported") break;
    }
    return new DeviceIdentity(`${baseId}_${crypto.randomUUID()}`);
  }

  toString(): string {
    return `DeviceIdentity(${this.id})`;
  }
}

/** What the device is called in this store, which goes with the store. It is made now if there is no name. */
export async function readOrCreateBaseId(storage: SharedStorage): Promise<string> {
  for (;;) {
    const file = (await storage.view([deviceFile])).get(deviceFile);
    const baseId = readBaseId(file?.text);
    if (baseId) return baseId;
    const fresh = crypto.randomUUID();
    const write = JSON.stringify({ baseId: fresh });
    // Another new tab may be doing the same; whoever comes second reads what the first one wrote.
    if (await storage.change([{ path: deviceFile, write }], { [deviceFile]: file?.revision })) return fresh;
  }
}

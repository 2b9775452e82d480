import { openBox, sealBox } from "./boxes.ts";
import { DataKey } from "./data_key.ts";
import { derive } from "./derive.ts";
import { recoveryBits } from "./recovery_code.ts";

/** The data key, sealed under a recovery code: for who has no device left that knows it. */
export interface RecoveryFile {
  readonly v: 1;
  /** The id of the key inside. */
  readonly kid: string;
  readonly box: string;
  /** On a device: its code has been seen to open it. */
  readonly isProven?: boolean;
}

/** Whether it can be one that is as it was written. */
export const isBox = (box: unknown): box is string => typeof box === "string" && /^[\w-]{80}$/.test(box);

export async function wrapForRecovery(key: DataKey, code: string): Promise<RecoveryFile> {
  const bits = recoveryBits(code);
  if (!bits) throw new RangeError("That is no recovery code.");
  return { v: 1, kid: await key.id(), box: await sealBox(await derive(bits, "recovery"), key.bytes) };
}

/** Undefined when the text is no recovery code, or that of another key. Fails when the file itself is damaged. */
export async function unwrapRecovery(file: RecoveryFile, code: string): Promise<DataKey | undefined> {
  const bits = recoveryBits(code);
  if (!bits) return undefined;
  if (!isBox(file.box)) throw new Error("The file with your sealed key is damaged.");
  try {
    return new DataKey(await openBox(await derive(bits, "recovery"), file.box));
  } catch (error) {
    if ((error as Error).name === "OperationError") return undefined;
    throw error;
  }
}

export { DataKey } from "./data_key.ts";
export type { KeyPair } from "./key_pair.ts";
export { codeLength, lettersIn, newRecoveryCode } from "./recovery_code.ts";
export { isBox, type RecoveryFile, unwrapRecovery, wrapForRecovery } from "./recovery_file.ts";
export { resealFields, sealField } from "./sealed_field.ts";
export { isSealed, openSealed, sealTo } from "./sealed_message.ts";

export type { GoogleSettings } from "./src/google_settings.ts";
export { OrvAccountInfo } from "./src/orv_account_info.ts";
export type { OrvAuth } from "./src/orv_auth.ts";
export { SignInError, type SignInFailure } from "./src/sign_in_error.ts";

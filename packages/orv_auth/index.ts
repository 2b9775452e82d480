export type { GoogleSettings, HostGoogleSettings } from "./src/google_settings.ts";
export { OrvAccountInfo } from "./src/orv_account_info.ts";
export { OrvAuth } from "./src/orv_auth.ts";
export { showPlainPage } from "./src/plain_page.ts";
export { isSignInAnswer, showSignInAnswer } from "./src/sign_in_answer.ts";
export { SignInError, type SignInFailure } from "./src/sign_in_error.ts";

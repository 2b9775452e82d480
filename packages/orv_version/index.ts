export { AppRelease } from "./src/app_release.ts";

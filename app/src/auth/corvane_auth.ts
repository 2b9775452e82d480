import { OrvAuth } from "orv_auth";
import { readHostSettings } from "../services/host_settings.ts";

/** The name of the store on this device, and of its folder in the user's Drive. */
export const storeName = "corvane.db";

export const corvaneAuth = new OrvAuth(storeName, readHostSettings);

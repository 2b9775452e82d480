export { StandingStill, useListened } from "./src/use_listened.ts";

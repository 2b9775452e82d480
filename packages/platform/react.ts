export { useListened } from "./src/use_listened.ts";

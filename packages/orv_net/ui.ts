export { OrvNetworkLogButton } from "./src/network_log_button.tsx";
export { NetworkLogScreen } from "./src/network_log_screen.tsx";

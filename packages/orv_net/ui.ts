export { NetworkLogScreen } from "./src/network_log_screen.tsx";
export { OrvNetworkLogButton } from "./src/orv_network_log_button.tsx";

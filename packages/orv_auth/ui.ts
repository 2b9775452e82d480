export { AuthGate } from "./src/gate/auth_gate.tsx";
export { type AuthGateOptions, AuthGateState, type GateStatus } from "./src/gate/auth_gate_state.ts";
export type { Belongings } from "./src/gate/belongings.ts";
export { AuthShell } from "./src/screens/auth_shell.tsx";
export { DriveAccessScreen } from "./src/screens/drive_access_screen.tsx";
export { DriveReconnectBar } from "./src/screens/drive_reconnect_bar.tsx";
export { LoginScreen } from "./src/screens/login_screen.tsx";
export { StoreFailedScreen } from "./src/screens/store_failed_screen.tsx";

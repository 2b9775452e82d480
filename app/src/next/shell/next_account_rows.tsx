import ConnectionsIcon from "@mui/icons-material/HubOutlined";
import type { OrvAccountExtra } from "orv_ui";

/** The second layout's own rows in the account menu. */
export const nextAccountRows: readonly OrvAccountExtra[] = [
  {
    icon: <ConnectionsIcon />,
    title: "Connections",
    onTap: async () => (await import("../bank/connections/connections_screen.tsx")).showConnectionsScreen(),
  },
];

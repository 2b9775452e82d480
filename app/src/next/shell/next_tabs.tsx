import AccountsSelected from "@mui/icons-material/AccountBalance";
import AccountsIcon from "@mui/icons-material/AccountBalanceOutlined";
import TimelineIcon from "@mui/icons-material/TimelineRounded";
import { lazyScreen } from "../../screens/shell/lazy_screen.tsx";
import type { Tab } from "../../screens/shell/tabs.ts";

/** The tabs of the second layout, in the order of the bar. */
export const nextTabs: readonly Tab[] = [
  {
    label: "Timeline",
    Icon: TimelineIcon,
    SelectedIcon: TimelineIcon,
    Screen: lazyScreen(async () => (await import("../timeline/timeline_screen.tsx")).TimelineScreen),
  },
  {
    label: "Accounts",
    Icon: AccountsIcon,
    SelectedIcon: AccountsSelected,
    Screen: lazyScreen(async () => (await import("../bank/accounts/accounts_screen.tsx")).AccountsScreen),
  },
];

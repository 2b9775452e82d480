import WalletIcon from "@mui/icons-material/AccountBalanceWalletOutlined";
import ClosedIcon from "@mui/icons-material/DoNotDisturbOnOutlined";
import EndedIcon from "@mui/icons-material/EventNoteOutlined";
import HeartIcon from "@mui/icons-material/FavoriteBorderRounded";
import HomeIcon from "@mui/icons-material/HomeOutlined";
import AcquiredIcon from "@mui/icons-material/RealEstateAgentOutlined";
import SoldIcon from "@mui/icons-material/SellOutlined";
import ConvertedIcon from "@mui/icons-material/SwapHorizRounded";
import StoppedIcon from "@mui/icons-material/WorkOffOutlined";
import StartedIcon from "@mui/icons-material/WorkOutlineRounded";
import type { ReactElement } from "react";
import type { EventKind } from "../../models/index.ts";
import styles from "./event_looks.module.css";

interface EventLook {
  readonly icon: ReactElement;
  readonly color: string;
}

const home = "#34D399";
const realEstate = "#FBBF24";
const work = "#F87171";
const account = "#A78BFA";

/** How each kind of event is drawn wherever one stands: one colour for each part of a life. */
export const eventLooks: { readonly [kind in EventKind]: EventLook } = {
  moved: { icon: <HomeIcon />, color: home },
  acquired: { icon: <AcquiredIcon />, color: realEstate },
  relinquished: { icon: <SoldIcon />, color: realEstate },
  converted: { icon: <ConvertedIcon />, color: realEstate },
  startedJob: { icon: <StartedIcon />, color: work },
  stoppedJob: { icon: <StoppedIcon />, color: work },
  openedAccount: { icon: <WalletIcon />, color: account },
  closedAccount: { icon: <ClosedIcon />, color: account },
  married: { icon: <HeartIcon />, color: "#F472B6" },
  marriageEnded: { icon: <EndedIcon />, color: "#94A3B8" },
};

/** In the colour of its kind. */
export const EventIcon = ({ kind }: { kind: EventKind }) => (
  <span className={styles.icon} style={{ color: eventLooks[kind].color }}>
    {eventLooks[kind].icon}
  </span>
);

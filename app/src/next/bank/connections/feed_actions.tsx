import OutsideIcon from "@mui/icons-material/OpenInNew";
import Button from "@mui/material/Button";
import { confirmLoss, useAction } from "orv_ui";
import { SimpleFin } from "../feed/simple_fin.ts";
import styles from "./connection_sheet.module.css";

export function FeedActions() {
  const [disconnect, isDisconnecting] = useAction("Could not disconnect", () =>
    SimpleFin.instance.disconnect(),
  );
  const ask = async () => {
    const isSure = await confirmLoss({
      title: "Disconnect SimpleFIN Bridge?",
      text: "Every device forgets the access link. To stop it working altogether, revoke it on the Bridge too. Accounts on your timeline keep their place.",
      action: "Disconnect",
    });
    if (isSure) await disconnect();
  };
  return (
    <div className={styles.actions}>
      <Button endIcon={<OutsideIcon />} onClick={() => SimpleFin.instance.openBridge()}>
        Manage banks
      </Button>
      <Button color="error" loading={isDisconnecting} onClick={ask}>
        Disconnect
      </Button>
    </div>
  );
}

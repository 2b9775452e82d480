import OutsideIcon from "@mui/icons-material/OpenInNew";
import Button from "@mui/material/Button";
import { confirmLoss, useAction } from "orv_ui";
import { useListened } from "platform/react";
import { SimpleFin } from "../feed/simple_fin.ts";

export function FeedActions() {
  const isLinked = useListened(SimpleFin.instance, ({ linked }) => linked);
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
  if (!isLinked) return null;
  return (
    <>
      <Button endIcon={<OutsideIcon />} onClick={() => SimpleFin.instance.openBridge()}>
        Manage banks
      </Button>
      <Button color="error" loading={isDisconnecting} onClick={ask}>
        Disconnect
      </Button>
    </>
  );
}

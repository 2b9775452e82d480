import CloudOffIcon from "@mui/icons-material/CloudOffOutlined";
import Button from "@mui/material/Button";
import { OrvEmpty } from "orv_ui";
import { type ComponentType, lazy } from "react";

/** A tab's screen that is fetched when it is first shown: the app opens without waiting for it. */
export function lazyScreen(load: () => Promise<ComponentType>): ComponentType {
  return lazy(async () => {
    try {
      return { default: await load() };
    } catch (error) {
      console.error("A screen could not be fetched: ", error);
      return { default: NotFetched };
    }
  });
}

function NotFetched() {
  return (
    <OrvEmpty
      icon={<CloudOffIcon />}
      title="This screen could not be fetched"
      text="Your records are safe on this device. Check the connection, then load the app again."
      action={
        // Browsers remember a module that failed, until the page is loaded anew.
        <Button variant="contained" onClick={() => location.reload()}>
          Load again
        </Button>
      }
    />
  );
}

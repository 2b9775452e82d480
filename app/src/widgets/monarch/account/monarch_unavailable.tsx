import StorageOffIcon from "@mui/icons-material/CloudOffOutlined";
import Button from "@mui/material/Button";
import { OrvEmpty } from "orv_ui";
import { MonarchService } from "../../../monarch/index.ts";

/** Stands in place of the bank data where the browser keeps none. */
export const MonarchUnavailable = ({ service = MonarchService.instance }: { service?: MonarchService }) => (
  <OrvEmpty
    icon={<StorageOffIcon />}
    title="No place for Monarch's data"
    text="Corvane keeps what it reads from Monarch in this browser, which doesn't let it. A private window may be why, or a full disk."
    action={
      <Button variant="contained" onClick={() => service.start()}>
        Try again
      </Button>
    }
  />
);

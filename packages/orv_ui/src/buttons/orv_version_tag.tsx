import Tooltip from "@mui/material/Tooltip";
import { useState } from "react";
import styles from "./orv_version_tag.module.css";

/** The running version; a tap tells when it was released. */
export function OrvVersionTag({ version, released }: { version: string; released: string }) {
  const [isOpen, setOpen] = useState(false);
  return (
    <Tooltip
      title={`Released ${released}`}
      describeChild
      open={isOpen}
      onOpen={() => setOpen(true)}
      onClose={() => setOpen(false)}
      leaveTouchDelay={4000}
    >
      <button type="button" className={styles.tag} onClick={() => setOpen(true)}>
        v{version}
      </button>
    </Tooltip>
  );
}

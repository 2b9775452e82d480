import Tooltip from "@mui/material/Tooltip";
import styles from "./orv_version_tag.module.css";

/** The running version; a tap tells when it was released. */
export function OrvVersionTag({ version, released }: { version: string; released: string }) {
  return (
    <Tooltip title={`Released ${released}`} describeChild>
      <button type="button" className={styles.tag}>
        v{version}
      </button>
    </Tooltip>
  );
}

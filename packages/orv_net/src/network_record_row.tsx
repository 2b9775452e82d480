import ButtonBase from "@mui/material/ButtonBase";
import { openPage } from "orv_ui";
import type { NetLogRecord } from "./net_log_record.ts";
import styles from "./network_record_row.module.css";
import { NetworkRecordScreen } from "./network_record_screen.tsx";
import { bytesText, millisecondsText } from "./record_text.ts";

export function NetworkRecordRow({ record }: { record: NetLogRecord }) {
  const { method, host, target, duration, size } = record;
  const facts = [
    method,
    host,
    duration !== undefined && millisecondsText(duration),
    size !== undefined && bytesText(size),
  ];
  return (
    <ButtonBase className={styles.row} onClick={() => openPage(<NetworkRecordScreen record={record} />)}>
      <StatusPill record={record} />
      <span className={styles.texts}>
        <span className={styles.target}>{target}</span>
        <span className={styles.facts}>{facts.filter(Boolean).join(" · ")}</span>
      </span>
    </ButtonBase>
  );
}

function StatusPill({ record }: { record: NetLogRecord }) {
  const [text, tone] = verdict(record);
  return (
    <span className={styles.pill} data-tone={tone}>
      {text}
    </span>
  );
}

function verdict({ status, error }: NetLogRecord) {
  if (error !== undefined) return ["ERR", "danger"];
  if (status === undefined) return ["···", "faint"];
  if (status < 300) return [status, "success"];
  return [status, status < 400 ? "warning" : "danger"];
}

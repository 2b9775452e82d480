import { OrvSheetFrame, showOrvSheet } from "orv_ui";
import { HealthDot } from "../links/health_dot.tsx";
import styles from "./connection_sheet.module.css";
import type { Connection } from "./connections.tsx";
import { useSummary } from "./use_summary.ts";

export const showConnection = (connection: Connection): Promise<void> =>
  showOrvSheet<void>(<ConnectionSheet connection={connection} />);

function ConnectionSheet({ connection }: { connection: Connection }) {
  const { name, icon, Refresh, Body, Actions } = connection;
  const { health, status, about, details } = useSummary(connection);
  return (
    <OrvSheetFrame title={name} icon={icon} footer={Actions && <Actions />}>
      <div className={styles.sheet}>
        <div className={styles.state}>
          <HealthDot health={health} />
          <p>{status}</p>
          {Refresh && <Refresh />}
        </div>
        <p className={styles.about}>{about}</p>
        <dl className={styles.details}>
          {Object.entries(details).map(([label, value]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
        {Body && <Body />}
      </div>
    </OrvSheetFrame>
  );
}

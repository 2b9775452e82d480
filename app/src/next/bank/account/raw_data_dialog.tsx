import Button from "@mui/material/Button";
import { OrvAlert, openDialog, useCopy, useLayer } from "orv_ui";
import { readJson } from "platform";
import type { BankTxn } from "../../../models/index.ts";
import styles from "./raw_data_dialog.module.css";

/** Shows a transaction as the feed sent it. */
export const showRawData = (txn: BankTxn): Promise<void> =>
  openDialog(<RawDataDialog txn={txn} />) as Promise<void>;

function RawDataDialog({ txn }: { txn: BankTxn }) {
  const text = JSON.stringify(dataOf(txn), null, 2);
  const { close } = useLayer();
  const [isCopied, copy] = useCopy(text);
  return (
    <OrvAlert
      title={txn.raw ? "As SimpleFIN sent it" : "The fields kept"}
      actions={
        <>
          <Button onClick={copy}>{isCopied ? "Copied" : "Copy"}</Button>
          <Button onClick={() => close()}>Close</Button>
        </>
      }
    >
      {!txn.raw && (
        <p>Fetched before payloads were kept; the next fetch that covers it keeps the whole of it.</p>
      )}
      <pre className={styles.data}>{text}</pre>
    </OrvAlert>
  );
}

function dataOf(txn: BankTxn): unknown {
  const { raw, __dartModelType: _, ...fields } = txn.toJson();
  return typeof raw === "string" ? (readJson(raw) ?? raw) : fields;
}

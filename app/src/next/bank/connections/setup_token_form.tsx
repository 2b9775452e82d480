import Button from "@mui/material/Button";
import { OrvTextField } from "orv_ui";
import { wordsFor } from "platform";
import { useRef, useState } from "react";
import { SimpleFin } from "../feed/simple_fin.ts";
import styles from "./connection_sheet.module.css";

/** Links the bank feed with a token from the Bridge. The typed token stays until the feed is linked. */
export function SetupTokenForm({ bridgeUrl, onDone }: { bridgeUrl: string; onDone?: () => void }) {
  const [token, setToken] = useState("");
  const [problem, setProblem] = useState<string>();
  const [isBusy, setBusy] = useState(false);
  const isTrying = useRef(false);

  const connect = async () => {
    if (isTrying.current || token.trim() === "") return;
    isTrying.current = true;
    setBusy(true);
    setProblem(undefined);
    try {
      await SimpleFin.instance.connect(token);
      setToken("");
      onDone?.();
    } catch (error) {
      setProblem(wordsFor(error));
    }
    isTrying.current = false;
    setBusy(false);
  };
  return (
    <>
      <p className={styles.about}>
        On the Bridge, connect your banks and make a setup token for Corvane at{" "}
        <a href={`${bridgeUrl}/simplefin/create`} target="_blank" rel="noreferrer">
          {bridgeUrl.replace(/^https?:\/\//, "")}/simplefin/create
        </a>
        , then paste it here. It can be used once.
      </p>
      <OrvTextField
        label="Setup token"
        lines={2}
        verbatim
        value={token}
        onChange={setToken}
        error={problem}
        onEnter={connect}
      />
      <div className={styles.actions}>
        <Button variant="contained" disabled={isBusy || token.trim() === ""} onClick={connect}>
          {isBusy ? "Connecting…" : "Connect"}
        </Button>
      </div>
    </>
  );
}

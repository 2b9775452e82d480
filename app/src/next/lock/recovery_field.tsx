import Button from "@mui/material/Button";
import { confirmLoss, OrvTextField } from "orv_ui";
import { wordsFor } from "platform";
import { useRef, useState } from "react";
import { NextStore } from "../store/next_store.ts";
import styles from "./recovery_field.module.css";

interface Props {
  autoFocus?: boolean;
  onUnlocked?: () => void;
}

/** Takes a recovery code and unlocks the data with it. What was typed stays until it has worked. */
export function RecoveryField({ autoFocus = false, onUnlocked }: Props) {
  const [code, setCode] = useState("");
  const [problem, setProblem] = useState<string>();
  const [isBusy, setBusy] = useState(false);
  const isTrying = useRef(false);

  const unlock = async () => {
    if (isTrying.current) return;
    isTrying.current = true;
    setBusy(true);
    setProblem(undefined);
    try {
      const isUnlocked = await unlockWith(code);
      if (isUnlocked) onUnlocked?.();
      else setProblem("That code didn’t unlock it");
    } catch (error) {
      setProblem(`Could not unlock: ${wordsFor(error)}`);
    }
    isTrying.current = false;
    setBusy(false);
  };
  return (
    <div className={styles.field}>
      <OrvTextField
        label="Recovery code"
        hint="XXXX-XXXX-…"
        value={code}
        onChange={setCode}
        error={problem}
        autoFocus={autoFocus}
        capitals="characters"
        verbatim
        onEnter={unlock}
      />
      <Button className={styles.button} variant="contained" loading={isBusy} onClick={unlock}>
        Unlock
      </Button>
    </div>
  );
}

/** False when the code opens nothing, or the user keeps what it would replace. */
async function unlockWith(code: string): Promise<boolean> {
  const { keys } = NextStore.instance;
  const outcome = await keys.unlockWithCode(code);
  if (outcome !== "losesCopy") return outcome === "unlocked";
  const mayReplace = await confirmLoss({
    title: "Replace what is on this device?",
    text: "The code opens your data in Google Drive, but not what this device has. That may hold entries that never reached Drive, and another recovery code may open them.",
    action: "Replace",
  });
  return mayReplace && (await keys.unlockWithCode(code, true)) === "unlocked";
}

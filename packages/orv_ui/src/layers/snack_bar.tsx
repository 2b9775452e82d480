import Button from "@mui/material/Button";
import Snackbar from "@mui/material/Snackbar";
import { useListened } from "platform/react";
import styles from "./snack_bar.module.css";
import { hideSnack, shownSnack } from "./snacks.ts";

export function SnackBar() {
  const snack = useListened(shownSnack, (shown) => shown.value);
  if (!snack) return null;
  const { message, action } = snack;
  const run = () => {
    hideSnack();
    action?.run();
  };
  return (
    <Snackbar
      key={snack.id}
      open
      className={styles.snack}
      message={message}
      action={action && <Button onClick={run}>{action.label}</Button>}
      autoHideDuration={4000}
      onClose={(_, reason) => reason === "timeout" && hideSnack()}
    />
  );
}

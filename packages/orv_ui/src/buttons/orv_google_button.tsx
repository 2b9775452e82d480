import ButtonBase from "@mui/material/ButtonBase";
import CircularProgress from "@mui/material/CircularProgress";
import { GoogleLogo } from "./google_logo.tsx";
import styles from "./orv_google_button.module.css";

interface Props {
  onPressed?: (() => void) | undefined;
  loading?: boolean;
}

export function OrvGoogleButton({ onPressed, loading = false }: Props) {
  return (
    <ButtonBase
      className={styles.button}
      disabled={!onPressed || loading}
      onClick={onPressed}
      aria-busy={loading}
    >
      {loading ? (
        <CircularProgress size={22} thickness={5} className={styles.spinner} aria-label="Signing in" />
      ) : (
        <>
          <GoogleLogo />
          Sign in with Google
        </>
      )}
    </ButtonBase>
  );
}

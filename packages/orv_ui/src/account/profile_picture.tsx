import PersonIcon from "@mui/icons-material/Person";
import styles from "./profile_picture.module.css";

/** The round picture of an account, as large as its text; a figure where there is none. */
export function ProfilePicture({ photoUrl }: { photoUrl: string | undefined }) {
  return (
    <span className={styles.picture}>
      {photoUrl ? (
        <img
          key={photoUrl}
          src={photoUrl}
          alt=""
          referrerPolicy="no-referrer" // Google refuses its pictures to some pages that name themselves
          onError={({ currentTarget }) => {
            currentTarget.hidden = true;
          }}
        />
      ) : (
        <PersonIcon />
      )}
    </span>
  );
}

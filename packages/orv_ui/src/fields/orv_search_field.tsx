import ClearIcon from "@mui/icons-material/Close";
import SearchIcon from "@mui/icons-material/Search";
import IconButton from "@mui/material/IconButton";
import { type RefObject, useEffect } from "react";
import { announce } from "../layers/announcer.tsx";
import styles from "./orv_search_field.module.css";
import { isTouched } from "./touch.ts";

interface Props {
  value: string;
  onChange: (value: string) => void;
  /** Says what can be typed, and names the field. */
  hint: string;
  /** What Enter, or "done" on a phone's keyboard, does. */
  onEnter?: () => void;
  /** What Enter takes from the list, for who doesn't see it marked there. */
  next?: string | undefined;
  inputRef?: RefObject<HTMLInputElement | null>;
  /** Whether one comes to search first of all. */
  takesFocus?: boolean;
}

/** The field above a list that is searched while the user types. By touch it waits for a tap: its keyboard hides half of the list. */
export function OrvSearchField(props: Props) {
  const { value, onChange, hint, onEnter, next, inputRef, takesFocus = true } = props;
  useEffect(() => {
    if (next) announce(`Enter takes ${next}`);
  }, [next]);
  return (
    <div className={styles.search}>
      <SearchIcon />
      <input
        ref={inputRef}
        // biome-ignore lint/a11y/noAutofocus: the sheet was opened to search
        autoFocus={takesFocus && !isTouched()}
        aria-label={hint}
        placeholder={hint}
        autoCapitalize="none"
        autoComplete="off"
        enterKeyHint="done"
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onKeyDown={(event) => {
          if (event.key !== "Enter" || event.nativeEvent.isComposing) return;
          event.preventDefault(); // or the same key presses the button that gets the focus back
          onEnter?.();
        }}
      />
      {value && (
        <IconButton aria-label="Clear the search" onClick={() => onChange("")}>
          <ClearIcon />
        </IconButton>
      )}
    </div>
  );
}

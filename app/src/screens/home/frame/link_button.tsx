import LinkIcon from "@mui/icons-material/Link";
import { type OrvOption, pickOption } from "orv_ui";
import { HomeButton } from "./home_button.tsx";

interface Props<T> {
  isMain?: boolean;
  /** What is asked over the options: "Link Tunes to". */
  title: string;
  /** They are put in order only when somebody wants to see them. */
  options: () => readonly OrvOption<T>[];
  onPick: (value: T) => unknown;
}

/** Lets the user say which record an item belongs to. */
export function LinkButton<T>({ isMain = false, title, options, onPick }: Props<T>) {
  const pick = async () => {
    const option = await pickOption({ title, options: options(), value: undefined });
    if (option) await onPick(option.value);
  };
  return (
    <HomeButton icon={<LinkIcon />} isMain={isMain} onTap={pick}>
      Link
    </HomeButton>
  );
}

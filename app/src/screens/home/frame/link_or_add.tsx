import AddIcon from "@mui/icons-material/Add";
import LinkIcon from "@mui/icons-material/Link";
import { type OrvOption, pickOption } from "orv_ui";
import { HomeButton } from "./home_button.tsx";

interface Props<T> {
  /** Given where there are records that the item may belong to. */
  link: Linking<T> | false;
  /** Whether one of them most likely is it; else a new record is the better answer. */
  isKnown?: boolean;
  /** "New card" */
  addLabel: string;
  onAdd: () => unknown;
}

interface Linking<T> {
  /** What is asked over the options: "Link Tunes to". */
  readonly title: string;
  /** They are put in order only when somebody wants to see them. */
  readonly options: () => readonly OrvOption<T>[];
  readonly onPick: (value: T) => unknown;
}

/** The two ways to write an item down, the likelier first: it belongs to a record, or a new one is made of it. */
export function LinkOrAdd<T>({ link, isKnown = false, addLabel, onAdd }: Props<T>) {
  const add = (
    <HomeButton key="add" icon={<AddIcon />} isMain={!isKnown} onTap={onAdd}>
      {addLabel}
    </HomeButton>
  );
  if (!link) return add;
  const pick = async () => {
    const { title, options, onPick } = link;
    const option = await pickOption({
      title,
      options: options(),
      value: undefined,
      search: "Search by name or amount",
    });
    if (option) await onPick(option.value);
  };
  const linkIt = (
    <HomeButton key="link" icon={<LinkIcon />} isMain={isKnown} onTap={pick}>
      Link
    </HomeButton>
  );
  return isKnown ? [linkIt, add] : [add, linkIt];
}

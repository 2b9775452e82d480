import AddIcon from "@mui/icons-material/Add";
import Button from "@mui/material/Button";
import { OrvIconButton } from "orv_ui";
import { type ReactNode, useId } from "react";
import styles from "./card_section.module.css";

interface Props {
  title: string;
  /** Beside the title, such as a total. */
  beside?: ReactNode;
  /** What the plus at the end of the heading does: "Add a benefit". */
  addLabel?: string;
  onAdd?: () => void;
  children: ReactNode;
}

/** A part of the card's page, under its heading. */
export function CardSection({ title, beside, addLabel = "Add", onAdd, children }: Props) {
  const titleId = useId();
  return (
    <section className={styles.section} aria-labelledby={titleId}>
      <header>
        <div className={styles.heading}>
          <h2 id={titleId}>{title}</h2>
          {beside}
        </div>
        {onAdd && <OrvIconButton icon={<AddIcon />} label={addLabel} onTap={onAdd} />}
      </header>
      {children}
    </section>
  );
}

/** Says that nothing is recorded. */
export function EmptySection({ text }: { text: string }) {
  return <p className={styles.empty}>{text}</p>;
}

interface MoreProps {
  icon: ReactNode;
  text: string;
  onTap: () => void;
}

/** Below what a section lists, the way to more of it. */
export function SectionMore({ icon, text, onTap }: MoreProps) {
  return (
    <Button size="small" className={styles.more} startIcon={icon} onClick={onTap}>
      {text}
    </Button>
  );
}

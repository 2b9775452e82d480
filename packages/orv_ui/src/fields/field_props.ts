import type { ReactNode } from "react";

/** What all fields have in common. */
export interface FieldProps {
  label: string;
  /** Explains the field; it stands below it. */
  note?: ReactNode;
  /** What the editor itself finds wrong. The form can't be saved while it is given. */
  error?: string | undefined;
  disabled?: boolean;
}

/**
 * What is said of an empty field without which the record makes no sense, once the user tries to save. Until then its
 * label has a star: it is `data-missing`.
 */
export const requiredText = "Required";

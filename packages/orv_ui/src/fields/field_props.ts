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

/** A field without which the record makes no sense is marked only once the user tries to save. */
export const requiredText = "Required";

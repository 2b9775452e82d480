import { OrvTextField } from "orv_ui";
import { SimpleFin } from "../../bank_parts.tsx";

interface Props {
  label?: string;
  hint: string;
  value: string;
  onChange: (value: string) => void;
  /** The account of the bank feed that says so itself, if any. */
  accountId: string | undefined;
  disabled?: boolean;
}

export function InstitutionField({ label = "Institution", accountId, disabled = false, ...field }: Props) {
  const isFed = !disabled && SimpleFin.instance.account(accountId) !== undefined;
  return (
    <OrvTextField
      label={label}
      capitals="words"
      note={isFed && "From SimpleFIN"}
      disabled={disabled || isFed}
      {...field}
    />
  );
}

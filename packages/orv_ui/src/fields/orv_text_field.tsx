import { type InputHTMLAttributes, memo, type ReactNode, type RefObject } from "react";
import { TextInput, type TextInputProps } from "./text_input.tsx";

interface Props extends TextInputProps {
  value: string;
  onChange: (value: string) => void;
  /** Blanks alone don't fill it. */
  required?: boolean;
  /** What a phone's keyboard writes in capitals by itself. */
  capitals?: "none" | "sentences" | "words" | "characters";
  /** Numbers of accounts, codes and addresses: nothing is corrected or suggested. */
  verbatim?: boolean;
  keyboard?: "text" | "email" | "url" | "numeric" | "tel";
  autoComplete?: string;
  maxLength?: number;
  lines?: number;
  end?: ReactNode;
  /** What Enter does, in place of saving the form. */
  onEnter?: () => void;
  onLeave?: () => void;
  inputRef?: RefObject<HTMLInputElement | null>;
}

export const OrvTextField = memo(function OrvTextField({ value, onChange, required, ...props }: Props) {
  const {
    capitals = "none",
    verbatim,
    keyboard = "text",
    autoComplete = "off",
    maxLength,
    onEnter,
    ...input
  } = props;
  return (
    <TextInput
      {...input}
      text={value}
      onText={onChange}
      missing={required && value.trim() === ""}
      keyboard={
        {
          inputMode: keyboard,
          autoCapitalize: capitals,
          autoComplete,
          maxLength,
          ...(onEnter && {
            enterKeyHint: "done",
            onKeyDown: (event) => {
              if (event.key !== "Enter" || event.nativeEvent.isComposing) return;
              event.preventDefault();
              onEnter();
            },
          }),
          ...(verbatim && { autoCorrect: "off", spellCheck: false }),
        } satisfies InputHTMLAttributes<HTMLInputElement>
      }
    />
  );
});

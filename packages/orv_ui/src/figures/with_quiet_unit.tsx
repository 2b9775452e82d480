import type { ReactNode } from "react";

/** "$10.49/mo": what is compared down a list is the number. */
export function withQuietUnit(amount: string): ReactNode {
  const slash = amount.indexOf("/");
  if (slash < 0) return amount;
  return (
    <>
      {amount.slice(0, slash)}
      <small>{amount.slice(slash)}</small>
    </>
  );
}

import { ChangeNotifier } from "platform";
import { createContext, type ReactNode, useState } from "react";

/** What a field tells its form. */
export interface FormField {
  /** Why its content can't be saved; undefined when it can. */
  problem: string | undefined;
  element: HTMLElement | null;
}

/**
 * What an editor knows of its fields: whether all of them can be saved as they stand, and whether the user
 * has changed any. A field that holds a text it can't read gives its editor no value, so ask `check` before
 * every save: else a mistyped amount is stored as none.
 */
export class OrvFormState extends ChangeNotifier {
  readonly #fields = new Set<FormField>();
  #checked = false;
  #changed = false;

  /** From the first `check` on, every field says what is wrong with it. */
  get checked(): boolean {
    return this.#checked;
  }

  get changed(): boolean {
    return this.#changed;
  }

  /** Fields call it at every change by the user; an editor calls it for changes outside its fields. */
  readonly markChanged = (): void => {
    if (this.#changed) return;
    this.#changed = true;
    this.notify();
  };

  /** After a save, so that leaving asks nothing. */
  readonly clearChanges = (): void => {
    if (!this.#changed) return;
    this.#changed = false;
    this.notify();
  };

  /** Whether everything can be saved. If not, the fields say why and the first such field gets the focus. */
  readonly check = (): boolean => {
    const wrong = [...this.#fields].filter((field) => field.problem !== undefined);
    if (!this.#checked) {
      this.#checked = true;
      this.notify();
    }
    const places = wrong.flatMap(({ element }) => element ?? []);
    places.sort((a, b) => (precedes(a, b) ? -1 : 1))[0]?.focus();
    return wrong.length === 0;
  };

  add(field: FormField): () => void {
    this.#fields.add(field);
    return () => {
      this.#fields.delete(field);
    };
  }
}

const precedes = (a: Node, b: Node) =>
  Boolean(a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING);

export const FormContext = createContext<OrvFormState | undefined>(undefined);

/** One form for as long as the editor is open. */
export function useOrvForm(): OrvFormState {
  return useState(() => new OrvFormState())[0];
}

/** Every field inside reports to the form. */
export function OrvForm({ form, children }: { form: OrvFormState; children: ReactNode }) {
  return <FormContext value={form}>{children}</FormContext>;
}

import { ValueNotifier } from "platform";

export interface SnackAction {
  readonly label: string;
  /** What it throws is said in the next message. */
  readonly run: () => unknown;
  /** Calls back once it can't be done any more; then the message goes away. Gives how to stop. */
  readonly whenLapsed?: ((then: () => void) => () => void) | undefined;
}

/** Something more that can be done now, beside taking back what was. */
export type SnackOffer = Pick<SnackAction, "label" | "run">;

export interface Snack {
  readonly id: number;
  readonly message: string;
  readonly action: SnackAction | undefined;
  readonly offer: SnackOffer | undefined;
}

export const shownSnack = new ValueNotifier<Snack | undefined>(undefined);

let lastId = 0;

/** Shows a short message at the bottom edge for some seconds, in place of the one before. */
export function showSnack(message: string, action?: SnackAction, offer?: SnackOffer): void {
  shownSnack.value = { id: ++lastId, message, action, offer };
}

export function hideSnack(): void {
  shownSnack.value = undefined;
}

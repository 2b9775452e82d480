import { preferences, ValueNotifier } from "platform";

/** It belongs to the device, whoever uses it. */
export const layoutKey = "corvane.nextLayout";

/** Whether this tab shows the second layout. Another tab that switches doesn't change what is shown here. */
export class NextLayout extends ValueNotifier<boolean> {
  static readonly instance = new NextLayout();

  constructor() {
    super(preferences.read(layoutKey, (json) => json === true) ?? false);
  }

  /** It holds at once, and at the next start if it can be stored. */
  set(isShown: boolean): void {
    this.value = isShown;
    if (!preferences.write(layoutKey, isShown)) console.debug("Saving the layout switch failed.");
  }
}

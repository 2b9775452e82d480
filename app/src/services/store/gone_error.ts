/** Says that something can't be changed any more: `what` is its name within a sentence. */
export const goneError = (what: string) =>
  new Error(`This ${what} was deleted in another tab or on another device.`);

/** The id of a record that stands by itself; a record keeps it for life. */
export type CardId = string;

const sharedStart = "of~";

export const CardId = {
  create: (): CardId => crypto.randomUUID(),

  /**
   * For what is written down of something that all devices know, such as a charge: two that do so before they meet write
   * one record. Its id is another one where that record is about something else by now.
   */
  of(source: string, among: readonly { readonly id: CardId }[]): CardId {
    const shared = sharedStart + source.replaceAll(":", "~"); // keys have ids between colons
    return among.some(({ id }) => id === shared) ? CardId.create() : shared;
  },

  isShared: (id: CardId): boolean => id.startsWith(sharedStart),
};

/** The id of a record that stands by itself; a record keeps it for life. */
export type CardId = string;

export const CardId = {
  create: (): CardId => crypto.randomUUID(),
};

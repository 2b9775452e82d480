/** An address in the one spelling in which records are kept and asked for. */
export const normalize = (address: string): string =>
  address.toLowerCase().replaceAll(/[.#]/g, " ").replaceAll(/\s+/g, " ").replaceAll(/ ?, ?/g, ", ").trim();

/** Whether a normalized address names one house: street, city, and state with ZIP code. */
export const isComplete = (address: string): boolean =>
  address.split(", ").length >= 3 && /\b\d{5}(-\d{4})?$/.test(address);

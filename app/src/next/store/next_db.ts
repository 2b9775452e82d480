/** What a record of the second layout is called within a sentence, by the first part of its route. */
const labels: { readonly [kind: string]: string } = {
  profile: "profile",
  event: "life event",
  accountsLayout: "arrangement of accounts",
  tag: "tag",
  txntags: "transaction’s tags",
  bank: "bank record",
};

/** Under which route each record of the second layout is stored. Routes never change. */
export const NextDb = {
  profileRoute: "profile",
  accountsLayoutRoute: "accountsLayout",
  eventRoute: (id: string) => `event/${id}`,
  tagRoute: (id: string) => `tag/${id}`,

  nameOf: (route: string): string => labels[route.split("/")[0]!] ?? "record",
} as const;

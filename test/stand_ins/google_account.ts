export interface GoogleAccount {
  readonly id: string;
  readonly email: string;
  readonly name: string;
  readonly picture?: string;
}

export const ana: GoogleAccount = {
  id: "117000000000000000001",
  email: "ana@example.com",
  name: "Ana Reyes",
};
export const ben: GoogleAccount = {
  id: "117000000000000000002",
  email: "ben@example.com",
  name: "Ben Okafor",
};

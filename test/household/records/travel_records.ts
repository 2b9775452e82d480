import { Passenger, TravelAccount } from "../../../app/src/models/index.ts";
import { people } from "../cards.ts";

const addedAt = Temporal.PlainDateTime.from("2025-02-08T11:05");

export const passengerRecords: readonly Passenger[] = [
  new Passenger({
    id: "ana",
    name: people.ana.name,
    knownTravelerNumber: "TT1234ABC",
    priorityPassNumber: "PP 5512 0098 31",
    isDefault: true,
    addedAt,
  }),
  new Passenger({
    id: "ben",
    name: people.ben.name,
    knownTravelerNumber: "TT9876XYZ",
    isDefault: false,
    addedAt,
  }),
  new Passenger({ id: "mara", name: "Mara Reyes-Okafor", isDefault: false, addedAt }),
];

const accounts: readonly Omit<ConstructorParameters<typeof TravelAccount>[0], "id" | "addedAt">[] = [
  {
    kind: "airline",
    name: "Delta",
    programName: "SkyMiles",
    accountNumber: "9024417733",
    bookingUrl: "https://www.delta.com",
    transferPartners: ["Northwind Points"],
    perks: ["Free first checked bag", "Priority boarding"],
    favorite: true,
  },
  { kind: "airline", name: "Southwest", programName: "Rapid Rewards", accountNumber: "20711845562" },
  {
    kind: "hotel",
    name: "Marriott",
    programName: "Marriott Bonvoy",
    accountNumber: "118820457",
    discountCode: "BHX",
    discountLabel: "Brightwater Health",
    bookingUrl: "https://www.marriott.com",
    transferPartners: ["Anchor Points", "Northwind Points"],
    perks: ["Late checkout", "Welcome gift of points"],
    notes: "Two nights short of Gold.",
  },
  { kind: "hotel", name: "Hilton", programName: "Hilton Honors", accountNumber: "774100236" },
  {
    kind: "rentalCar",
    name: "Hertz",
    programName: "Gold Plus Rewards",
    accountNumber: "66120934",
    discountCode: "1886640",
    discountLabel: "Cobalt Software",
    perks: ["Second driver free"],
  },
  {
    kind: "other",
    name: "Association of Independent Mountain Lodges and Lakeside Guesthouses of the Blue Ridge Parkway",
    accountNumber: "AIML-00000000000000000004417-RALEIGH-NC",
    perks: ["The sixth night is free, except in October, when the leaves turn and every room is taken"],
  },
];

export const travelRecords: readonly TravelAccount[] = accounts.map(
  (account, index) => new TravelAccount({ id: `travel-${index}`, ...account, addedAt }),
);

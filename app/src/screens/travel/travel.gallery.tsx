import { Specimen } from "orv_ui/gallery";
import { now } from "platform";
import { TravelAccount } from "../../models/index.ts";
import { TravelTile } from "./travel_tile.tsx";

const account = new TravelAccount({
  id: "1",
  kind: "hotel",
  name: "Marriott",
  programName: "Marriott Bonvoy",
  accountNumber: "123456789",
  discountCode: "SHS",
  discountLabel: "the state employees' rate",
  bookingUrl: "https://example.com",
  perks: [
    "Free breakfast",
    "Late checkout at 4 pm",
    "A suite upgrade where one is free on the day of arrival",
  ],
  transferPartners: ["Chase", "American Express"],
  favorite: true,
  addedAt: now(),
});

export default function Travel() {
  return (
    <>
      <Specimen name="An account with everything">
        <TravelTile account={account} />
      </Specimen>
      <Specimen name="An account with a name only">
        <TravelTile
          account={
            new TravelAccount({
              id: "2",
              kind: "airline",
              name: "The Very Small Airline of the Northern Islands and Their Neighbours",
              addedAt: now(),
            })
          }
        />
      </Specimen>
    </>
  );
}

import { falling, rising, sorted } from "platform";
import { CorvaneDb } from "../../db/corvane_db.ts";
import { Passenger, TravelAccount, TravelKind } from "../../models/index.ts";
import { ExpenseStore } from "./expense_store.ts";

const kindsInOrder = Object.keys(TravelKind);

/** Travel accounts and who travels. */
export abstract class TravelStore extends ExpenseStore {
  /** By kind, then by name. */
  get travelAccounts(): readonly TravelAccount[] {
    return this.records.view("travelAccounts", [this.records.all(TravelAccount)], (accounts) =>
      sorted(
        accounts,
        rising((account) => kindsInOrder.indexOf(account.kind)),
        rising((account) => account.name.toLowerCase()),
      ),
    );
  }

  get favoriteTravel(): readonly TravelAccount[] {
    return this.travelAccounts.filter((account) => account.favorite);
  }

  /** Those of a kind that are no favourites. */
  travelOfKind(kind: TravelKind): readonly TravelAccount[] {
    return this.travelAccounts.filter((account) => account.kind === kind && !account.favorite);
  }

  saveTravelAccount(account: TravelAccount, shown?: TravelAccount): Promise<void> {
    return this.write(CorvaneDb.travelRoute(account.id), account, shown);
  }

  setTravelFavorite(account: TravelAccount, favorite: boolean): Promise<void> {
    return this.patch(CorvaneDb.travelRoute(account.id), { favorite });
  }

  deleteTravelAccount(id: string): Promise<void> {
    return this.remove(CorvaneDb.travelRoute(id));
  }

  /** The default one first, then the longest known. */
  get passengers(): readonly Passenger[] {
    return this.records.view("passengers", [this.records.all(Passenger)], (passengers) =>
      sorted(
        passengers,
        falling((passenger) => passenger.isDefault),
        rising((passenger) => passenger.addedAt.toString()),
      ),
    );
  }

  get defaultPassenger(): Passenger | undefined {
    return this.passengers[0];
  }

  savePassenger(passenger: Passenger, shown?: Passenger): Promise<void> {
    return this.write(CorvaneDb.passengerRoute(passenger.id), passenger, shown);
  }

  /** Makes one passenger the default, and no other. */
  setDefaultPassenger(passenger: Passenger): Promise<void> {
    return this.together((store) => {
      const others = store.passengers.filter((other) => other.isDefault && other.id !== passenger.id);
      return [
        ...others.map(({ id }) => store.patch(CorvaneDb.passengerRoute(id), { isDefault: false })),
        store.savePassenger(passenger.copyWith({ isDefault: true }), passenger),
      ];
    });
  }

  deletePassenger(id: string): Promise<void> {
    return this.remove(CorvaneDb.passengerRoute(id));
  }
}

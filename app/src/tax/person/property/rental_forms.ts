import { rentalYearId } from "../../../models/index.ts";
import { rentalsSharing } from "../../rentals/rental_of_txn.ts";
import { ScheduleE } from "../../rentals/schedule_e.ts";
import { ofYear } from "../of_year.ts";

/** Schedule E of each rental that was in service in the year; one without dates is in every year. */
export const rentalForms = ofYear(
  ["rentals", "rentalYears", "taxMarks", "allTransactions", "categories"],
  (from, year): readonly ScheduleE[] =>
    from.rentals
      .filter(({ placedInService, outOfService }) => {
        const begun = placedInService === undefined || placedInService.year <= year;
        return begun && (outOfService === undefined || outOfService.year >= year);
      })
      .map((property) =>
        ScheduleE.compute({
          property,
          year,
          rentalYear: from.rentalYears.get(rentalYearId(property.id, year)),
          marks: from.taxMarks,
          sharing: rentalsSharing(property, from.rentals),
          transactions: from.allTransactions,
          categories: from.categories,
        }),
      ),
);

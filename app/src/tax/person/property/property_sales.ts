import type { PropertySale, SoldProperty } from "../../sales/property_sale.ts";
import { ofWholeYear } from "../of_year.ts";

/** A home or rental that was sold in the year. */
export interface SaleOfYear extends Omit<SoldProperty, "sale"> {
  readonly title: string;
  /** None while something is missing. */
  readonly sale: PropertySale | undefined;
  /** What has to be entered before the sale can be worked out. */
  readonly missing: string | undefined;
}

/** Rentals first. */
export const propertySales = ofWholeYear((): readonly SaleOfYear[] => []);

/** Those that are complete, as the returns take them. */
export const soldProperties = ofWholeYear((person, year): readonly SoldProperty[] =>
  propertySales(person, year).flatMap(({ sale, ...sold }) => (sale ? [{ ...sold, sale }] : [])),
);

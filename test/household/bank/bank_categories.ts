import type { BankCategory } from "./bank_rows.ts";

const groups = {
  Income: ["income", "Paychecks", "Interest", "Dividends & Capital Gains", "Tax Refund", "Other Income"],
  "Business Income": ["income", "Business Income", "Rental Income"],
  Housing: ["expense", "Mortgage", "Home Improvement"],
  "Bills & Utilities": ["expense", "Gas & Electric", "Water", "Internet & Cable", "Phone", "Insurance"],
  "Food & Dining": ["expense", "Groceries", "Restaurants & Bars", "Coffee Shops"],
  "Auto & Transport": [
    "expense",
    "Gas",
    "Auto Maintenance",
    "Parking & Tolls",
    "Taxi & Ride Shares",
    "Public Transit",
    "Auto Payment",
  ],
  "Travel & Lifestyle": ["expense", "Travel & Vacation", "Entertainment & Recreation", "Pets", "Personal"],
  Shopping: ["expense", "Shopping", "Clothing", "Electronics", "Furniture & Housewares"],
  Children: ["expense", "Child Care", "Child Activities"],
  Education: ["expense", "Education", "Student Loans"],
  "Health & Wellness": ["expense", "Medical", "Dentist", "Fitness"],
  Financial: ["expense", "Financial Fees", "Taxes", "Gifts & Donations"],
  Business: [
    "expense",
    "Office Supplies & Expenses",
    "Postage & Shipping",
    "Advertising & Promotion",
    "Repairs",
  ],
  Other: ["expense", "Uncategorized", "Card Credits"],
  Transfers: ["transfer", "Transfer", "Credit Card Payment"],
} as const;

type Groups = typeof groups;
type CategoryNames<Group> = Group extends readonly [string, ...infer Names] ? Names[number] : never;
export type BankCategoryName = CategoryNames<Groups[keyof Groups]>;

const idOf = (name: string) => `c-${name.toLowerCase().replaceAll(/[^a-z]+/g, "-")}`;

export const bankCategories: readonly BankCategory[] = Object.entries(groups).flatMap(
  ([group, [type, ...names]]) =>
    names.map((name) => ({ id: idOf(name), name, group: { id: `g-${idOf(group)}`, name: group, type } })),
);

export const bankCategoryId = (name: BankCategoryName): string => idOf(name);

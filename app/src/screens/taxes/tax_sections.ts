import type { ComponentType } from "react";
import { BusinessPage } from "./business/business_page.tsx";
import { InvestmentPage } from "./investment/investment_page.tsx";
import { PersonalPage } from "./personal/personal_page.tsx";
import { ProfilePage } from "./profile/profile_page.tsx";
import { RetirementPage } from "./retirement/retirement_page.tsx";
import type { TaxPageProps } from "./tax_page_props.ts";

interface Section {
  readonly label: string;
  readonly Page: ComponentType<TaxPageProps>;
}

/** The pages of a year, in their order. */
export const taxSections = {
  profile: { label: "Profile", Page: ProfilePage },
  investment: { label: "Investment", Page: InvestmentPage },
  retirement: { label: "Retirement", Page: RetirementPage },
  personal: { label: "Personal", Page: PersonalPage },
  business: { label: "Business", Page: BusinessPage },
} as const satisfies { readonly [name: string]: Section };
export type TaxSection = keyof typeof taxSections;

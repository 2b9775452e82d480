import ChildrenIcon from "@mui/icons-material/ChildCareOutlined";
import DependentsIcon from "@mui/icons-material/FamilyRestroomOutlined";
import StatusIcon from "@mui/icons-material/PersonOutlined";
import { OrvRow, optionsOf, pickOption } from "orv_ui";
import { FilingStatus, type TaxYear } from "../../../models/index.ts";
import { editYear } from "../parts/edit_year.ts";
import { TaxCard } from "../parts/tax_card.tsx";
import type { TaxPageProps } from "../tax_page_props.ts";
import { AgeRow } from "./age_row.tsx";
import { withChildren, withDependents } from "./dependents.ts";
import styles from "./filing_card.module.css";
import { ProfileAnswer } from "./profile_answer.tsx";
import { Stepper } from "./stepper.tsx";

/** Who files, and for whom. */
export function FilingCard({ person, year }: TaxPageProps) {
  const taxYear = person.taxYears.get(year);
  const status = taxYear?.filingStatus;
  const dependents = taxYear?.dependents ?? 0;
  const edit = (change: (it: TaxYear) => TaxYear) => editYear(year, change);
  const chooseStatus = async () => {
    const title = "Filing status";
    const choice = await pickOption({ title, options: optionsOf(FilingStatus), value: status });
    if (choice) await edit((it) => it.copyWith({ filingStatus: choice.value }));
  };
  return (
    <div className={styles.withIcons}>
      <TaxCard about="filing" title="Who files">
        <OrvRow
          icon={<StatusIcon />}
          title="Filing status"
          amount={
            <ProfileAnswer isOpen={!status}>{status ? FilingStatus[status].label : "Choose"}</ProfileAnswer>
          }
          onTap={chooseStatus}
        />
        <OrvRow
          icon={<DependentsIcon />}
          title="Dependents"
          amount={
            <Stepper
              of="dependent"
              count={dependents}
              onLess={dependents > 0 ? () => edit((it) => withDependents(it, -1)) : undefined}
              onMore={() => edit((it) => withDependents(it, 1))}
            />
          }
        />
        {taxYear && dependents > 0 && (
          <OrvRow
            icon={<ChildrenIcon />}
            title="Under 17"
            amount={
              <Stepper
                of="child under 17"
                count={taxYear.children}
                onLess={taxYear.children > 0 ? () => edit((it) => withChildren(it, -1)) : undefined}
                onMore={taxYear.children < dependents ? () => edit((it) => withChildren(it, 1)) : undefined}
              />
            }
          />
        )}
        <AgeRow person={person} year={year} whose="own" />
        {status === "joint" && <AgeRow person={person} year={year} whose="spouse" />}
      </TaxCard>
    </div>
  );
}

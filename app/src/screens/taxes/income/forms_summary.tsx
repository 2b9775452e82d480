import DoneIcon from "@mui/icons-material/CheckCircleOutlined";
import FormsIcon from "@mui/icons-material/DescriptionOutlined";
import ArchiveIcon from "@mui/icons-material/Inventory2Outlined";
import { OrvRow, showOrvSheet } from "orv_ui";
import { plural } from "platform";
import { formChecklist, hasTaxFreeIncome } from "../../../tax/person/index.ts";
import type { TaxPageProps } from "../tax_page_props.ts";
import { DismissedAccountsSheet } from "./dismissed_accounts_sheet.tsx";

/** How many of the year's 1099s are in. */
export function formsSummary({ person, year }: TaxPageProps) {
  const { groups, count, countIn, dismissed } = formChecklist(person, year);
  const isEmpty = groups.length === 0 && !hasTaxFreeIncome(person, year);
  const isComplete = countIn === count;
  return [
    count > 0 && (
      <OrvRow
        key="count"
        icon={isComplete ? <DoneIcon /> : <FormsIcon />}
        tone={isComplete ? "success" : undefined}
        title={isComplete ? `All ${count} forms in` : `${countIn} of ${count} forms in`}
      />
    ),
    isEmpty && (
      <OrvRow
        key="empty"
        icon={<FormsIcon />}
        saysAll
        title={
          person.hasBank
            ? `Monarch saw no interest or dividends in ${year}.`
            : "Connect Monarch to see which 1099s to expect."
        }
      />
    ),
    dismissed.length > 0 && (
      <OrvRow
        key="dismissed"
        icon={<ArchiveIcon />}
        title={`${plural(dismissed.length, "dismissed account")} ›`}
        onTap={() => showOrvSheet(<DismissedAccountsSheet year={year} />)}
      />
    ),
  ];
}

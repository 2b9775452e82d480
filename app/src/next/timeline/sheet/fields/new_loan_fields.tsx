import { OrvSection, OrvTextField } from "orv_ui";
import { externalIdOf } from "../connection_choice.ts";
import type { EventFields } from "../use_event_fields.ts";
import { ConnectionField } from "./connection_field.tsx";
import { InstitutionField } from "./institution_field.tsx";

/** The account of a mortgage that is recorded with its home. */
export function NewLoanFields({ form, field }: EventFields) {
  return (
    <OrvSection title="New mortgage">
      <ConnectionField form={form} {...field("loanConnection")} alsoTaken={form.values.connection} />
      <OrvTextField label="Name" capitals="words" {...field("loanName")} value={form.loanName} />
      <InstitutionField
        hint="Truist"
        accountId={externalIdOf(form.values.loanConnection)}
        {...field("loanInstitution")}
        value={form.loanInstitution}
      />
    </OrvSection>
  );
}

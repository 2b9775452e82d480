import Button from "@mui/material/Button";
import { OrvAlert, openDialog, useAction, useLayer } from "orv_ui";
import { CorvaneStore } from "../../../../services/corvane_store.ts";
import type { ScheduleE } from "../../../../tax/index.ts";

/** Asks whether a rental was run as a business in a year. */
export const askBusinessUse = (form: ScheduleE) => openDialog(<BusinessUse form={form} />);

function BusinessUse({ form: { property, year, qbiBusiness } }: { form: ScheduleE }) {
  const { close } = useLayer();
  const store = CorvaneStore.instance;
  const [answer, isSaving] = useAction("Could not save", async (qbiBusiness: boolean | undefined) => {
    await store.editRentalYear(property.id, year, (it) => it.copyWith({ qbiBusiness }));
    close();
  });
  return (
    <OrvAlert
      title="Run as a business?"
      actions={
        <>
          {store.rentalYear(property.id, year)?.qbiBusiness !== undefined && (
            <Button disabled={isSaving} onClick={() => answer(undefined)}>
              Clear
            </Button>
          )}
          <Button disabled={isSaving} onClick={() => answer(false)}>
            {qbiBusiness === false ? "No ✓" : "No"}
          </Button>
          <Button variant="contained" disabled={isSaving} onClick={() => answer(true)}>
            {qbiBusiness ? "Yes ✓" : "Yes, claim it"}
          </Button>
        </>
      }
    >
      Its income then gets the 20% qualified business income (QBI) deduction. Usually that means 250+ hours of
      rental work a year and separate books: the safe harbor (Rev. Proc. 2019-38).
    </OrvAlert>
  );
}

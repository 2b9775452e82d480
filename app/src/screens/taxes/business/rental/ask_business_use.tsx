import Button from "@mui/material/Button";
import { OrvAlert, openDialog, useAction, useLayer } from "orv_ui";
import type { RentalProperty } from "../../../../models/index.ts";
import { CorvaneStore } from "../../../../services/corvane_store.ts";

/** Asks whether a rental is run as a business. */
export const askBusinessUse = (rental: RentalProperty) => openDialog(<BusinessUse rental={rental} />);

function BusinessUse({ rental: { id, qbiBusiness } }: { rental: RentalProperty }) {
  const { close } = useLayer();
  const [answer, isSaving] = useAction("Could not save", async (qbiBusiness: boolean | undefined) => {
    await CorvaneStore.instance.editRental(id, (rental) => rental.copyWith({ qbiBusiness }));
    close();
  });
  return (
    <OrvAlert
      title="Run as a business?"
      actions={
        <>
          {qbiBusiness !== undefined && (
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

import InfoIcon from "@mui/icons-material/InfoOutlined";
import Button from "@mui/material/Button";
import { Specimen } from "../gallery/specimen.tsx";
import { openDialog, showOrvSheet } from "../layers/layers.ts";
import { showSnack } from "../layers/snacks.ts";
import { OrvInfoRow } from "../rows/orv_info_row.tsx";
import { askNumber } from "./ask_number.tsx";
import { confirmLoss } from "./confirm.tsx";
import { OrvDialog } from "./orv_dialog.tsx";
import { OrvSheetFrame } from "./orv_sheet_frame.tsx";

const sentence = "What the user reads here has no end. ";
const text = (sentences: number) => <p>{sentence.repeat(sentences)}</p>;

const about = (
  <OrvDialog icon={<InfoIcon />} title="Corvane" trailing="v26" maxWidth={380} maxHeight={640}>
    <div style={{ padding: "12px 20px 20px" }}>
      <OrvInfoRow label="Device id" value="a3f8c1" />
      {text(60)}
    </div>
  </OrvDialog>
);

async function deleteIt() {
  const text = "This removes Netflix from your subscriptions. Anything discounted by it keeps its discount.";
  const isSure = await confirmLoss({ title: "Delete subscription?", text, action: "Delete" });
  showSnack(
    isSure ? "Deleted" : "Kept",
    isSure ? { label: "Undo", run: () => showSnack("It is back") } : undefined,
  );
}

async function askLimit() {
  const note = "Leave blank if this card has no limit, or you have not looked it up";
  const answer = await askNumber({ title: "Credit limit", prefix: "$", value: 12500, note });
  if (answer) showSnack(`The limit is ${answer.value ?? "not known"}`);
}

async function askAmount() {
  const suggestion = { label: "Use Monarch $1,234", value: 1234 };
  const answer = await askNumber({
    title: "Mortgage interest",
    prefix: "$",
    value: 9,
    required: true,
    suggestion,
  });
  if (answer) showSnack(`The amount is ${answer.value ?? "cleared"}`);
}

const sheet = (sentences: number) => <OrvSheetFrame title="Show totals">{text(sentences)}</OrvSheetFrame>;

export default function Dialogs() {
  return (
    <>
      <Specimen name="Dialogs">
        <Button onClick={() => openDialog(about)}>About</Button>
        <Button onClick={deleteIt}>Delete</Button>
        <Button onClick={askLimit}>Credit limit</Button>
        <Button onClick={askAmount}>Amount with a suggestion</Button>
      </Specimen>
      <Specimen name="Sheets">
        <Button onClick={() => showOrvSheet(sheet(2))}>Short sheet</Button>
        <Button onClick={() => showOrvSheet(sheet(200))}>Long sheet</Button>
        <Button onClick={() => showOrvSheet(sheet(200), { maxHeight: 0.5 })}>Half a sheet</Button>
        <Button onClick={() => showOrvSheet(sheet(2), { atSide: true })}>At the side</Button>
      </Specimen>
      <Specimen name="Snack bars">
        <Button onClick={() => showSnack("Copied to clipboard")}>Short message</Button>
        <Button
          onClick={() =>
            showSnack(
              "Added to the HSA ledger, paid, together with everything else that was on the same receipt",
              {
                label: "Undo",
                run: () => showSnack("Undone"),
              },
            )
          }
        >
          Long message
        </Button>
      </Specimen>
    </>
  );
}

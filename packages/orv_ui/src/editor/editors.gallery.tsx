import DeleteIcon from "@mui/icons-material/DeleteOutlined";
import HistoryIcon from "@mui/icons-material/History";
import Button from "@mui/material/Button";
import { useState } from "react";
import { OrvIconButton } from "../buttons/orv_icon_button.tsx";
import { confirmLoss } from "../dialogs/confirm.tsx";
import { OrvMoneyField } from "../fields/orv_number_field.tsx";
import { OrvTextField } from "../fields/orv_text_field.tsx";
import { Specimen } from "../gallery/specimen.tsx";
import { openDialog, openPage, showOrvSheet } from "../layers/layers.ts";
import { showSnack } from "../layers/snacks.ts";
import { OrvEditDialog, OrvEditSheet } from "./orv_edit_frames.tsx";
import { OrvEditPage } from "./orv_edit_page.tsx";
import { OrvMoreMenu } from "./orv_more_menu.tsx";
import { useAction } from "./use_action.ts";
import { useOrvEditor } from "./use_orv_editor.tsx";

const wait = () => new Promise((resolve) => setTimeout(resolve, 1200));

async function fail() {
  await wait();
  throw new Error("This device has no room left for the app's data. Free some space, then try again.");
}

function Fields({ count = 2 }) {
  const [name, setName] = useState("Netflix");
  const [cost, setCost] = useState<number | undefined>(15.49);
  return (
    <>
      <OrvTextField label="Name" required value={name} onChange={setName} />
      <OrvMoneyField label="Cost" note="What you are charged each period" value={cost} onChange={setCost} />
      {count > 2 && <Fields count={count - 2} />}
    </>
  );
}

function EditorPage({ isNew = false, save = wait as () => unknown }) {
  const editor = useOrvEditor("subscription", { isNew });
  const remove = async () => {
    const text = "This removes Netflix from your subscriptions.";
    if (await confirmLoss({ title: "Delete subscription?", text, action: "Delete" }))
      await editor.finish(wait);
  };
  return (
    <OrvEditPage
      editor={editor}
      title={isNew ? "Add subscription" : "Edit subscription"}
      saveLabel={isNew ? "Add subscription" : "Save changes"}
      onSave={save}
      actions={
        <>
          <OrvIconButton icon={<HistoryIcon />} label="Edit history" onTap={() => showSnack("History")} />
          {!isNew && <OrvIconButton icon={<DeleteIcon />} label="Delete subscription" onTap={remove} />}
          <OrvMoreMenu
            items={[
              { icon: <HistoryIcon />, label: "Payment history" },
              { icon: <DeleteIcon />, label: "Delete service", isDanger: true, onTap: remove },
            ]}
          />
        </>
      }
      more={<Fields count={isNew ? 2 : 12} />}
    >
      <Fields />
    </OrvEditPage>
  );
}

export default function Editors() {
  const [sync, isSyncing] = useAction("Could not sync", fail);
  return (
    <>
      <Specimen name="Pages">
        <Button onClick={() => openPage(<EditorPage isNew />)}>Add a record</Button>
        <Button onClick={() => openPage(<EditorPage />)}>Edit a record</Button>
        <Button onClick={() => openPage(<EditorPage save={fail} />)}>Page that can't save</Button>
      </Specimen>
      <Specimen name="Sheets and dialogs">
        <Button
          onClick={() =>
            showOrvSheet(
              <OrvEditSheet title="Reward rate" onSave={() => "saved"} onRemove={() => "removed"}>
                <Fields />
              </OrvEditSheet>,
            )
          }
        >
          Edit sheet
        </Button>
        <Button
          onClick={() =>
            showOrvSheet(
              <OrvEditSheet
                title="Started a job"
                icon={<HistoryIcon />}
                missing="That’s before it began (2 Aug 2019)"
                onSave={() => "saved"}
                onRemove={() => "removed"}
                removal={{ title: "Delete this event?", text: "2 later ones go, too.", action: "Delete" }}
              >
                <Fields />
              </OrvEditSheet>,
            )
          }
        >
          Edit sheet that lacks something
        </Button>
        <Button
          onClick={() =>
            openDialog(
              <OrvEditDialog title="Edit 2026 W-2" onSave={fail} onRemove={wait}>
                <Fields count={10} />
              </OrvEditDialog>,
            )
          }
        >
          Edit dialog that can't save
        </Button>
      </Specimen>
      <Specimen name="An action that fails">
        <Button variant="contained" loading={isSyncing} onClick={sync}>
          Sync now
        </Button>
      </Specimen>
    </>
  );
}

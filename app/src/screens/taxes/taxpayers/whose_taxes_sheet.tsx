import EditIcon from "@mui/icons-material/EditOutlined";
import AddIcon from "@mui/icons-material/PersonAddOutlined";
import ChosenIcon from "@mui/icons-material/RadioButtonChecked";
import OpenIcon from "@mui/icons-material/RadioButtonUnchecked";
import {
  OrvActionList,
  OrvActionRow,
  OrvIconButton,
  OrvRow,
  OrvSheetFrame,
  showOrvSheet,
  useLayer,
} from "orv_ui";
import { useListened } from "platform/react";
import { MonarchService } from "../../../monarch/index.ts";
import { CorvaneStore } from "../../../services/corvane_store.ts";
import { shownYear } from "../chosen_year.ts";
import { askNameInBank } from "./ask_name_in_bank.ts";
import { editTaxpayer } from "./taxpayer_dialog.tsx";
import { ownersLabel, readerName } from "./taxpayer_words.ts";
import styles from "./whose_taxes_sheet.module.css";

/** Lets the user choose whose taxes are shown, and add people who file their own. */
export const showWhoseTaxes = () => showOrvSheet<void>(<WhoseTaxesSheet />);

function WhoseTaxesSheet() {
  const store = CorvaneStore.instance;
  const monarch = MonarchService.instance;
  const taxpayers = useListened(store, (store) => store.taxpayers);
  const chosen = useListened(store, (store) => store.taxpayer);
  const isGone = useListened(store, (store) => store.isTaxpayerGone);
  const said = useListened(store, (store) => store.ownNameInBank);
  const name = useListened(monarch, (monarch) => readerName(monarch, said));
  const owners = useListened(monarch, ({ owners }) => owners);
  const hasBank = useListened(monarch, ({ phase }) => phase === "ready");
  const { close } = useLayer<void>();
  const choose = (id: string | undefined) => {
    store.setTaxpayer(id);
    close();
  };
  const add = async () => {
    const id = await editTaxpayer();
    if (id !== undefined) choose(id);
  };
  return (
    <OrvSheetFrame title="Whose taxes">
      <OrvActionList>
        <OrvRow
          icon={<Mark isChosen={!chosen && !isGone} />}
          title={name}
          detail="Your own"
          onTap={() => choose(undefined)}
          end={
            said && !chosen && !isGone ? (
              <OrvIconButton
                icon={<EditIcon />}
                label="Who you are in Monarch"
                onTap={() => askNameInBank([...new Set(owners.values())], shownYear())}
              />
            ) : undefined
          }
        />
        {taxpayers.map((taxpayer) => (
          <OrvRow
            key={taxpayer.id}
            icon={<Mark isChosen={taxpayer === chosen} />}
            title={taxpayer.name}
            detail={hasBank && ownersLabel(taxpayer, monarch)}
            onTap={() => choose(taxpayer.id)}
            end={
              <OrvIconButton
                icon={<EditIcon />}
                label={`Edit ${taxpayer.name}`}
                onTap={() => editTaxpayer(taxpayer)}
              />
            }
          />
        ))}
        <OrvActionRow
          icon={<AddIcon />}
          title="Add someone"
          subtitle={`A family member${hasBank ? " in your Monarch household" : ""} who files their own`}
          onTap={add}
        />
      </OrvActionList>
    </OrvSheetFrame>
  );
}

const Mark = ({ isChosen }: { isChosen: boolean }) =>
  isChosen ? <ChosenIcon className={styles.chosen} titleAccess="Chosen" /> : <OpenIcon />;

import DeleteIcon from "@mui/icons-material/DeleteOutlined";
import SyncIcon from "@mui/icons-material/Sync";
import {
  confirmLoss,
  OrvIconButton,
  OrvMoreMenu,
  OrvPage,
  OrvTwoColumns,
  useAction,
  useLayer,
  useOrvWideLayout,
} from "orv_ui";
import { today } from "platform";
import { useListened } from "platform/react";
import { CardCatalog } from "../../catalog/index.ts";
import { CorvaneDb } from "../../db/corvane_db.ts";
import type { CreditCard } from "../../models/index.ts";
import { CorvaneStore } from "../../services/corvane_store.ts";
import { CorvaneProfileAction } from "../../widgets/corvane_profile_action.tsx";
import { useHistoryItem } from "../../widgets/history_action.tsx";
import { showDone } from "../../widgets/show_done.ts";
import { BenefitsSection } from "./benefits/benefits_section.tsx";
import { BonusesSection } from "./bonuses/bonuses_section.tsx";
import styles from "./card_page.module.css";
import { showCatalogUpdate } from "./catalog/catalog_update_dialog.tsx";
import { CardBankLink } from "./header/card_bank_link.tsx";
import { CardHeader } from "./header/card_header.tsx";
import { NotesSection } from "./notes_section.tsx";
import { RewardsSection } from "./rewards/rewards_section.tsx";
import { useCardBank } from "./use_card_bank.ts";

export function CardPage({ card }: { card: CreditCard }) {
  const day = useListened(today, ({ value }) => value);
  const entry = useListened(CardCatalog.instance, (catalog) =>
    catalog.forCard(card.bank, card.catalogId, card.name),
  );
  const bank = useCardBank(card, day);
  const isWide = useOrvWideLayout();
  const history = useHistoryItem(CorvaneDb.cardRoute(card.id));
  const remove = useRemove(card);

  const first = (
    <>
      <div className={styles.head}>
        <CardHeader card={card} today={day} bank={bank} />
        <CardBankLink card={card} bank={bank} />
      </div>
      <RewardsSection card={card} today={day} entry={entry} />
    </>
  );
  const second = (
    <>
      <BenefitsSection card={card} credits={bank.credits} />
      <BonusesSection card={card} today={day} monarch={bank.monarch} />
    </>
  );
  const notes = card.notes && <NotesSection notes={card.notes} />;

  return (
    <OrvPage
      title={card.name}
      actions={
        <>
          {entry && (
            <OrvIconButton
              icon={<SyncIcon />}
              label="Update from catalog"
              onTap={() => showCatalogUpdate(card, entry)}
            />
          )}
          <OrvMoreMenu
            items={[history, { icon: <DeleteIcon />, label: "Delete card", isDanger: true, onTap: remove }]}
          />
          <CorvaneProfileAction />
        </>
      }
    >
      {isWide ? (
        <OrvTwoColumns
          left={
            <>
              {first}
              {notes}
            </>
          }
          right={second}
        />
      ) : (
        <OrvTwoColumns
          left={
            <>
              {first}
              {second}
              {notes}
            </>
          }
        />
      )}
    </OrvPage>
  );
}

function useRemove({ id, displayTitle }: CreditCard): () => Promise<void> {
  const { close } = useLayer();
  const text =
    `This removes ${displayTitle} and everything recorded against it. To keep the history of an account you no ` +
    "longer hold, give it a closed date instead.";
  const [remove] = useAction("Could not delete", async () => {
    if (!(await confirmLoss({ title: "Delete card?", text, action: "Delete" }))) return;
    close();
    showDone(`Deleted ${displayTitle}`, await CorvaneStore.instance.deleteCard(id));
  });
  return remove;
}

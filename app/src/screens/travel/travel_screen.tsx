import LuggageIcon from "@mui/icons-material/LuggageOutlined";
import { OrvEmpty, OrvTwoPanels, openPage, optionsOf, useOrvWideLayout } from "orv_ui";
import { useListened } from "platform/react";
import type { TravelAccount } from "../../models/index.ts";
import { CorvaneStore } from "../../services/corvane_store.ts";
import { FanOutFab } from "../../widgets/fan_out_fab.tsx";
import { StickySectionList } from "../../widgets/sticky_sections.tsx";
import { TabPage } from "../../widgets/tab_page.tsx";
import { PassengerBar } from "./passenger_bar.tsx";
import { TravelEditorScreen } from "./travel_editor.tsx";
import { travelKinds } from "./travel_kinds.tsx";
import styles from "./travel_screen.module.css";
import { travelSections } from "./travel_sections.tsx";

/** The tab of the household's travelers and of its accounts with hotels, airlines and the like. */
export function TravelScreen() {
  const accounts = useListened(CorvaneStore.instance, (store) => store.travelAccounts);
  const isWide = useOrvWideLayout();
  return (
    <TabPage
      title="Travel"
      fills
      floating={
        <FanOutFab
          tooltip="Add travel account"
          actions={optionsOf(travelKinds).reverse()}
          onSelected={(kind) => openPage(<TravelEditorScreen kind={kind} />)}
        />
      }
    >
      {isWide ? <Wide accounts={accounts} /> : <Narrow accounts={accounts} />}
    </TabPage>
  );
}

interface Props {
  accounts: readonly TravelAccount[];
}

function Narrow({ accounts }: Props) {
  const sections = travelSections(accounts, ["favorites", "hotel", "airline", "rentalCar", "other"]);
  return (
    <>
      <PassengerBar folds />
      <div className={styles.rest}>
        {accounts.length > 0 ? (
          <StickySectionList sections={sections} bottomPadding={88} trailingInset={56} />
        ) : (
          <NoAccounts />
        )}
      </div>
    </>
  );
}

function Wide({ accounts }: Props) {
  const left = travelSections(accounts, ["favorites", "airline"]);
  const right = travelSections(accounts, ["hotel", "rentalCar", "other"]);
  return (
    <OrvTwoPanels
      leftFlex={1}
      rightFlex={1}
      left={
        <div className={styles.side}>
          <div className={styles.travelers}>
            <PassengerBar folds={false} />
          </div>
          <div className={styles.rest}>
            {left.length > 0 ? (
              <StickySectionList sections={left} bottomPadding={24} trailingInset={0} />
            ) : (
              accounts.length > 0 && <p className={styles.none}>No airlines yet</p>
            )}
          </div>
        </div>
      }
      right={
        right.length > 0 ? (
          <StickySectionList sections={right} bottomPadding={88} trailingInset={56} />
        ) : accounts.length > 0 ? (
          <p className={styles.none}>No hotels, rental cars or other accounts yet</p>
        ) : (
          <NoAccounts />
        )
      }
    />
  );
}

function NoAccounts() {
  return (
    <OrvEmpty
      icon={<LuggageIcon />}
      title="No travel accounts yet"
      text="Save an airline, hotel chain or rental company and its number, and it is one tap from the clipboard."
    />
  );
}

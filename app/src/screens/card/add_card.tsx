import { openPage } from "orv_ui";
import { showAddCardDialog } from "../../widgets/add_card/add_card_dialog.tsx";
import { CardDetailScreen } from "./card_detail_screen.tsx";

/** Asks for a new card, then shows it. */
export async function addCard(seed?: Parameters<typeof showAddCardDialog>[0]): Promise<void> {
  const id = await showAddCardDialog(seed);
  if (id !== undefined) void openPage(<CardDetailScreen cardId={id} />);
}

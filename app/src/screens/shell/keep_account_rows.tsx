import CatalogIcon from "@mui/icons-material/MenuBookOutlined";
import type { OrvAccountExtra } from "orv_ui";
import { groupDigits } from "platform";
import { CardCatalog } from "../../catalog/index.ts";
import { asMoment, Formats } from "../../models/index.ts";
import { accountRows } from "../../widgets/account_rows.ts";

/** Keeps the app's own rows in the account menu as they should be. Returns how to stop. */
export function keepAccountRows(): () => void {
  const update = () => {
    accountRows.value = [catalogRow()];
  };
  update();
  return CardCatalog.instance.listen(update);
}

function catalogRow(): OrvAccountExtra {
  const { length, generatedAt } = CardCatalog.instance;
  const publishedAt = asMoment(generatedAt);
  const count = `${groupDigits(`${length}`)} cards`;
  return {
    icon: <CatalogIcon />,
    title: "Card catalog",
    detail: publishedAt ? `${count} · ${Formats.day(publishedAt)}` : count,
    onTap: async () => (await import("../catalog/catalog_screen.tsx")).showCatalogScreen(),
  };
}

import CatalogIcon from "@mui/icons-material/MenuBookOutlined";
import { groupDigits } from "platform";
import { useListened } from "platform/react";
import { useEffect } from "react";
import { CardCatalog } from "../../catalog/index.ts";
import { asMoment, Formats } from "../../models/index.ts";
import { accountRows } from "../../widgets/account_rows.ts";

/** Keeps the app's own rows in the account menu, wherever that is opened. */
export function useAccountRows(): void {
  const catalogDetail = useListened(CardCatalog.instance, detailOfCatalog);
  useEffect(() => {
    accountRows.value = [
      {
        icon: <CatalogIcon />,
        title: "Card catalog",
        detail: catalogDetail,
        onTap: async () => (await import("../catalog/catalog_screen.tsx")).showCatalogScreen(),
      },
    ];
  }, [catalogDetail]);
}

/** 63 cards · 5 Mar 2026 */
function detailOfCatalog({ length, generatedAt }: CardCatalog): string {
  const publishedAt = asMoment(generatedAt);
  const count = `${groupDigits(`${length}`)} cards`;
  return publishedAt ? `${count} · ${Formats.day(publishedAt)}` : count;
}

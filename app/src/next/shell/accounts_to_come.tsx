import AccountsIcon from "@mui/icons-material/AccountBalanceOutlined";
import { OrvEmpty } from "orv_ui";

/** Until there are accounts to show. */
export function AccountsToCome() {
  return (
    <OrvEmpty
      icon={<AccountsIcon />}
      title="Accounts"
      text="Your bank accounts will be here, encrypted for your devices only."
    />
  );
}

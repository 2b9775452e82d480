import Button from "@mui/material/Button";
import { showCatalogScreen } from "../../../screens/catalog/catalog_screen.tsx";
import styles from "./connection_sheet.module.css";

export const CatalogBody = () => (
  <div className={styles.actions}>
    <Button onClick={showCatalogScreen}>Browse</Button>
  </div>
);

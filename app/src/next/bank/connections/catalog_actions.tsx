import Button from "@mui/material/Button";
import { showCatalogScreen } from "../../../screens/catalog/catalog_screen.tsx";

export const CatalogActions = () => <Button onClick={showCatalogScreen}>Browse</Button>;

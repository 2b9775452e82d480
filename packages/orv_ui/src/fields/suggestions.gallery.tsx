import ShopIcon from "@mui/icons-material/StorefrontOutlined";
import { useState } from "react";
import { Specimen } from "../gallery/specimen.tsx";
import { OrvSuggestField } from "./orv_suggest_field.tsx";

const shops = ["Amazon", "Target", "Walmart", "Marriott", "Mazda", "Omaha Steaks"];

export default function Suggestions() {
  const [shop, setShop] = useState("Ma");
  const [brand, setBrand] = useState("");
  return (
    <>
      <Specimen name="Text with suggestions">
        <OrvSuggestField
          label="Provider"
          icon={<ShopIcon />}
          suggestions={shops}
          value={shop}
          onChange={setShop}
          required
        />
      </Specimen>
      <Specimen name="Without offers while typing">
        <OrvSuggestField
          label="Brand"
          hint="Marriott, Hilton…"
          showMatches={false}
          suggestions={shops}
          value={brand}
          onChange={setBrand}
        />
      </Specimen>
      <Specimen name="Disabled">
        <OrvSuggestField
          label="Employer"
          disabled
          hint="Employer"
          disabledHint="Choose a state first"
          suggestions={shops}
          value=""
          onChange={setBrand}
        />
      </Specimen>
    </>
  );
}

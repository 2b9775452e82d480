import CloudIcon from "@mui/icons-material/CloudOutlined";
import HistoryIcon from "@mui/icons-material/History";
import UpdateIcon from "@mui/icons-material/SystemUpdateAlt";
import Button from "@mui/material/Button";
import { OrvGoogleButton } from "../buttons/orv_google_button.tsx";
import { Specimen } from "../gallery/specimen.tsx";
import { showSnack } from "../layers/snacks.ts";
import { OrvGlassContainer } from "../layout/orv_glass_container.tsx";
import { OrvSection } from "../layout/orv_section.tsx";
import { OrvActionList } from "./orv_action_list.tsx";
import { OrvActionRow } from "./orv_action_row.tsx";
import { OrvInfoRow } from "./orv_info_row.tsx";
import { OrvRow } from "./orv_row.tsx";

const tapped = () => showSnack("Tapped");
const long =
  "A subtitle that tells so much that it needs a second line even in a window that is not narrow at all";

export default function Rows() {
  return (
    <>
      <Specimen name="Rows that lead somewhere">
        <OrvActionList>
          <OrvActionRow icon={<HistoryIcon />} title="Edit history" chevron onTap={tapped} />
          <OrvActionRow
            icon={<CloudIcon />}
            title="Drive folder"
            subtitle="Where your devices meet"
            external
            onTap={tapped}
          />
          <OrvActionRow icon={<UpdateIcon />} title="No update" subtitle={long} />
        </OrvActionList>
      </Specimen>
      <Specimen name="Rows at work">
        <OrvActionList>
          <OrvActionRow icon={<CloudIcon />} title="Syncing" busy onTap={tapped} />
          <OrvActionRow
            icon={<UpdateIcon />}
            title="Fetching the update"
            subtitle="12 of 20 MB"
            busy
            progress={0.6}
          />
        </OrvActionList>
      </Specimen>
      <Specimen name="Records with a short and a long detail">
        <OrvActionList>
          <OrvRow icon={<HistoryIcon />} title="Piedmont Power" detail="Due in May" amount="$148/mo" />
          <OrvRow
            icon={<HistoryIcon />}
            title="Piedmont Power"
            detail={long}
            amount="$148/mo"
            end={<Button onClick={tapped}>Paid?</Button>}
          />
        </OrvActionList>
      </Specimen>
      <Specimen name="Values to copy">
        <OrvSection title="This device">
          <OrvInfoRow label="Device id" value="a3f8c1" />
          <OrvInfoRow label="Folder" value="1xYzAbCdEfGhIjKlMnOpQrStUvWxYz0123456789-folder" />
        </OrvSection>
      </Specimen>
      <Specimen name="On glass">
        <OrvGlassContainer padding={24} radius={20} blur={12}>
          <OrvGoogleButton onPressed={tapped} />
          <br />
          <OrvGoogleButton loading onPressed={tapped} />
        </OrvGlassContainer>
      </Specimen>
    </>
  );
}

import type { SvgIconComponent } from "@mui/icons-material";
import { OrvEmpty } from "orv_ui";
import type { ComponentType } from "react";
import { TabPage } from "../../widgets/tab_page.tsx";

/** A tab whose screen is still to be built. It says so, and what it will be for. */
export function comingTab(title: string, Icon: SvgIconComponent, purpose: string): ComponentType {
  return function ComingTab() {
    return (
      <TabPage title={title}>
        <OrvEmpty
          icon={<Icon />}
          title="Not here yet"
          text={`${purpose} This part of the app is still being built.`}
        />
      </TabPage>
    );
  };
}

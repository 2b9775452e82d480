import CssBaseline from "@mui/material/CssBaseline";
import GlobalStyles from "@mui/material/GlobalStyles";
import { StyledEngineProvider, type Theme, ThemeProvider } from "@mui/material/styles";
import { type ReactNode, useMemo } from "react";
import { ButtonNames } from "../buttons/button_names.tsx";
import { lowWindowStyles } from "../layout/low_window.ts";
import { buildOrvTheme } from "./build_orv_theme.ts";
import "./contrast_themes.css";
import { cssVariables } from "./css_variables.ts";
import type { OrvAccent } from "./orv_accent.ts";
import { darkPalette, type OrvPalette } from "./orv_palette.ts";

interface Props {
  accent: OrvAccent;
  palette?: OrvPalette;
  /** The app's own changes to the theme. Keep the function outside of components: another one builds the theme anew. */
  adjust?: (theme: Theme) => Theme;
  children: ReactNode;
}

const unchanged = (theme: Theme) => theme;

/** Gives everything inside it the app's look. Material's styles lie in a layer, so a CSS Module always wins. */
export function OrvTheme({ accent, palette = darkPalette, adjust = unchanged, children }: Props) {
  const theme = useMemo(() => adjust(buildOrvTheme(accent, palette)), [accent, palette, adjust]);
  const variables = useMemo(
    () => (
      <GlobalStyles
        styles={[
          lowWindowStyles,
          {
            ":root": {
              ...cssVariables(accent, palette),
              overscrollBehaviorY: "none",
              scrollbarColor: `${palette.colors.faint} transparent`,
            },
            "*": { scrollbarWidth: "thin" },
            "[data-content]": { outline: "none" }, // it has the focus only until something in it is used
            // Grey is too faint on a surface with a colour of its own: there the quiet is a thinner shade of the text.
            "[data-colored]": {
              "--orv-muted": "color-mix(in srgb, var(--orv-text) 78%, transparent)",
              "--orv-faint": "color-mix(in srgb, var(--orv-text) 52%, transparent)",
            },
            // Whatever holds texts leaves room between them. What people typed keeps its lines, and long words break.
            p: { margin: 0, overflowWrap: "break-word", whiteSpace: "pre-line" },
          },
        ]}
      />
    ),
    [accent, palette],
  );
  return (
    <StyledEngineProvider enableCssLayer>
      <ThemeProvider theme={theme}>
        <CssBaseline />
        {variables}
        {children}
        <ButtonNames />
      </ThemeProvider>
    </StyledEngineProvider>
  );
}

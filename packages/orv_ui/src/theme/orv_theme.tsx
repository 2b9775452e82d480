import CssBaseline from "@mui/material/CssBaseline";
import GlobalStyles from "@mui/material/GlobalStyles";
import { createTheme, StyledEngineProvider, type Theme, ThemeProvider } from "@mui/material/styles";
import type { ReactNode } from "react";
import type { OrvAccent } from "./orv_accent.ts";
import { OrvFonts } from "./orv_fonts.ts";
import { darkPalette, type OrvPalette } from "./orv_palette.ts";

/** The theme of Material's controls, in the app's accent and the palette's colours. */
export function buildOrvTheme(accent: OrvAccent, palette: OrvPalette = darkPalette): Theme {
  const { colors } = palette;
  const edge = (color: string, percent: number) => `color-mix(in srgb, ${color} ${percent}%, transparent)`;
  const outline = (color: string, width = 1) => ({
    "& .MuiOutlinedInput-notchedOutline": { borderColor: color, borderWidth: width },
  });
  return createTheme({
    palette: {
      mode: palette.brightness,
      primary: { main: accent.main, light: accent.light, dark: accent.dark, contrastText: accent.onAccent },
      secondary: { main: accent.dark, contrastText: "#FFFFFF" },
      error: { main: colors.danger, contrastText: "#000000" },
      background: { default: colors.background, paper: colors.surface },
      text: { primary: colors.text, secondary: colors.muted },
      divider: colors.border,
    },
    shape: { borderRadius: 12 },
    typography: {
      fontFamily: OrvFonts.body,
      h1: { fontFamily: OrvFonts.heading, fontSize: "1.75rem", fontWeight: 700, letterSpacing: "-0.3px" },
      h2: { fontFamily: OrvFonts.heading, fontSize: "1.375rem", fontWeight: 700 },
      h3: { fontFamily: OrvFonts.heading, fontSize: "1.125rem", fontWeight: 600 },
      body1: { fontSize: "0.875rem" },
      body2: { fontSize: "0.8125rem", color: colors.muted },
      button: { fontFamily: OrvFonts.heading, fontSize: "0.875rem", fontWeight: 700, textTransform: "none" },
    },
    components: {
      MuiAppBar: {
        defaultProps: { elevation: 0, color: "transparent" },
      },
      MuiPaper: { styleOverrides: { root: { backgroundImage: "none" } } },
      MuiOutlinedInput: {
        styleOverrides: {
          root: {
            borderRadius: 16,
            backgroundColor: edge(colors.surface, 60),
            ...outline(edge(colors.strong, 10)),
            "&:hover": outline(edge(accent.main, 30)),
            "&.Mui-focused": outline(accent.main, 2),
            "&.Mui-error": outline(colors.danger),
          },
          input: { "&::placeholder": { color: colors.muted, opacity: 0.6 } },
        },
      },
      MuiButton: { defaultProps: { disableElevation: true }, styleOverrides: { root: { borderRadius: 12 } } },
      MuiTooltip: {
        defaultProps: { enterTouchDelay: 0 },
        styleOverrides: {
          tooltip: {
            padding: "8px 12px",
            backgroundColor: colors.surface,
            border: `1px solid ${edge(accent.main, 40)}`,
            borderRadius: 10,
            boxShadow: "0 4px 8px #0000008A",
            fontFamily: OrvFonts.heading,
            fontSize: "0.8125rem",
            fontWeight: 600,
            color: colors.strong,
          },
        },
      },
    },
  });
}

/** The palette and the accent as CSS variables: `--orv-surface`, `--orv-accent`, `--orv-accent-light` … */
function cssVariables(accent: OrvAccent, palette: OrvPalette) {
  const names = Object.entries(palette.colors).map(([name, color]) => [`--orv-${kebab(name)}`, color]);
  return {
    ...Object.fromEntries(names),
    "--orv-accent": accent.main,
    "--orv-accent-light": accent.light,
    "--orv-accent-dark": accent.dark,
    "--orv-on-accent": accent.onAccent,
    "--orv-accent-gradient": accent.gradient,
    colorScheme: palette.brightness,
  };
}

const kebab = (name: string) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`);

interface Props {
  accent: OrvAccent;
  palette?: OrvPalette;
  /** The app's own changes to the theme. */
  adjust?: (theme: Theme) => Theme;
  children: ReactNode;
}

/** Gives everything inside it the app's look. Material's styles lie in a layer, so a CSS Module always wins. */
export function OrvTheme({ accent, palette = darkPalette, adjust, children }: Props) {
  const theme = buildOrvTheme(accent, palette);
  return (
    <StyledEngineProvider enableCssLayer>
      <ThemeProvider theme={adjust ? adjust(theme) : theme}>
        <CssBaseline />
        <GlobalStyles styles={{ ":root": cssVariables(accent, palette) }} />
        {children}
      </ThemeProvider>
    </StyledEngineProvider>
  );
}

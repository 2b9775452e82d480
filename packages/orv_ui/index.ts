export type { OrvAccent } from "./src/theme/orv_accent.ts";
export { OrvFonts } from "./src/theme/orv_fonts.ts";
export { darkPalette, lightPalette, type OrvColor, type OrvPalette } from "./src/theme/orv_palette.ts";
export { type OrvTagColor, OrvTagPalette } from "./src/theme/orv_tag_palette.ts";
export { buildOrvTheme, OrvTheme } from "./src/theme/orv_theme.tsx";

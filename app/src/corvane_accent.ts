import type { OrvAccent } from "orv_ui";

export const corvaneAccent: OrvAccent = {
  main: "#EAB308",
  light: "#FACC15",
  dark: "#D97706",
  onAccent: "#000000",
  gradient: "linear-gradient(135deg, #EAB308, #D97706)",
};

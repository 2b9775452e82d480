export { OrvAboutDialog } from "./src/account/orv_about_dialog.tsx";
export {
  type OrvAccountAction,
  type OrvAccountExtra,
  OrvAccountMenu,
} from "./src/account/orv_account_menu.tsx";
export { type OrvMenuItem, OrvProfileButton } from "./src/account/orv_profile_button.tsx";
export { OrvProfileSection } from "./src/account/orv_profile_section.tsx";
export { GoogleSignInButton } from "./src/buttons/google_sign_in_button.tsx";
export { OrvIconButton } from "./src/buttons/orv_icon_button.tsx";
export { OrvVersionTag } from "./src/buttons/orv_version_tag.tsx";
export { askNumber, type NumberAnswer, type NumberQuestion } from "./src/dialogs/ask_number.tsx";
export { type Confirmation, confirmLoss } from "./src/dialogs/confirm.tsx";
export { OrvAlert } from "./src/dialogs/orv_alert.tsx";
export { OrvDialog } from "./src/dialogs/orv_dialog.tsx";
export { OrvSheetFrame } from "./src/dialogs/orv_sheet_frame.tsx";
export { OrvEditDialog, OrvEditSheet } from "./src/editor/orv_edit_frames.tsx";
export { OrvEditPage } from "./src/editor/orv_edit_page.tsx";
export { type OrvMoreItem, OrvMoreMenu } from "./src/editor/orv_more_menu.tsx";
export { useAction } from "./src/editor/use_action.ts";
export { type OrvEditor, useOrvEditor } from "./src/editor/use_orv_editor.tsx";
export type { FieldProps } from "./src/fields/field_props.ts";
export { type OrvOption, optionsOf } from "./src/fields/option.ts";
export { OrvChoiceButtons, OrvChoicesField } from "./src/fields/orv_choice_buttons.tsx";
export { OrvChoiceField } from "./src/fields/orv_choice_field.tsx";
export { OrvDayField } from "./src/fields/orv_day_field.tsx";
export { OrvFieldRow } from "./src/fields/orv_field_row.tsx";
export { OrvForm, type OrvFormState, useOrvForm } from "./src/fields/orv_form.tsx";
export { OrvIntervalField } from "./src/fields/orv_interval_field.tsx";
export { OrvMoneyField, OrvNumberField } from "./src/fields/orv_number_field.tsx";
export { OrvPickerField } from "./src/fields/orv_picker_field.tsx";
export { OrvSheetChoiceField } from "./src/fields/orv_sheet_choice_field.tsx";
export { OrvSuggestField } from "./src/fields/orv_suggest_field.tsx";
export { OrvSwitchField } from "./src/fields/orv_switch_field.tsx";
export { OrvTextField } from "./src/fields/orv_text_field.tsx";
export { pickDay } from "./src/fields/pick_day.tsx";
export { pickOption } from "./src/fields/pick_option.tsx";
export { SearchField } from "./src/fields/search_field.tsx";
export { showOrvSuggestionSheet } from "./src/fields/suggestion_sheet.tsx";
export { useMarkChanged } from "./src/fields/use_form_field.ts";
export { OrvPdf } from "./src/files/orv_pdf.tsx";
export { printPdf } from "./src/files/print_pdf.ts";
export type { LeaveCheck, SheetOptions } from "./src/layers/layer.ts";
export { layers, openDialog, openPage, showOrvSheet } from "./src/layers/layers.ts";
export { leaveLayers } from "./src/layers/leave_layers.ts";
export { openOutside } from "./src/layers/open_outside.ts";
export { OrvLayers } from "./src/layers/orv_layers.tsx";
export { type SnackAction, showSnack } from "./src/layers/snacks.ts";
export { useBackCloses } from "./src/layers/use_back_closes.ts";
export { type LayerHandle, useLayer, useLeaveGuard } from "./src/layers/use_layer.ts";
export { FitText } from "./src/layout/fit_text.tsx";
export { GlassContainer } from "./src/layout/glass_container.tsx";
export { OrvTwoColumns, OrvTwoPanels } from "./src/layout/orv_columns.tsx";
export { OrvEmpty } from "./src/layout/orv_empty.tsx";
export { OrvPage } from "./src/layout/orv_page.tsx";
export { OrvSection } from "./src/layout/orv_section.tsx";
export { OrvSummary } from "./src/layout/orv_summary.tsx";
export { isOrvWideLayout, useOrvWideLayout } from "./src/layout/orv_wide_layout.ts";
export { watchSizes } from "./src/layout/watch_sizes.ts";
export { ListRow } from "./src/lists/list_row.tsx";
export { ListSheet } from "./src/lists/list_sheet.tsx";
export { OrvLongList } from "./src/lists/orv_long_list.tsx";
export {
  type OrvStickyHeader,
  type OrvStickySection,
  OrvStickySectionList,
} from "./src/lists/orv_sticky_section_list.tsx";
export { OrvActionList } from "./src/rows/orv_action_list.tsx";
export { OrvActionRow, type OrvActionRowProps } from "./src/rows/orv_action_row.tsx";
export { OrvInfoRow } from "./src/rows/orv_info_row.tsx";
export { useCopy } from "./src/rows/use_copy.ts";
export { OrvAddTagChip } from "./src/tags/orv_add_tag_chip.tsx";
export { OrvTagEditor } from "./src/tags/orv_tag_editor.tsx";
export { OrvTagPill } from "./src/tags/orv_tag_pill.tsx";
export { showOrvTagPicker } from "./src/tags/tag_picker.tsx";
export type { TagSource } from "./src/tags/tag_source.ts";
export { buildOrvTheme } from "./src/theme/build_orv_theme.ts";
export type { OrvAccent } from "./src/theme/orv_accent.ts";
export { OrvFonts } from "./src/theme/orv_fonts.ts";
export { darkPalette, lightPalette, type OrvColor, OrvPalette } from "./src/theme/orv_palette.ts";
export { type OrvTagColor, OrvTagPalette } from "./src/theme/orv_tag_palette.ts";
export { OrvTheme } from "./src/theme/orv_theme.tsx";

/*
 * Picks the settings of one scope out of a project's preferences and returns them under names
 * without the scope, so that editors of different kinds can read the same keys.
 */
import type {
  EditorAppearanceScope,
  EditorViewPreferences,
} from '@shared/preferences/editor-view-preferences'

/** What a project's preferences say to the editors of one kind of document. */
export function editorPreferencesForScope(
  preferences: EditorViewPreferences,
  scope: EditorAppearanceScope,
) {
  // The scope is the first part of the key, so a new scope needs a preference for each suffix used
  // here. The outline and toolbar settings have no such prefix and are shared by the scopes.
  const appearance = preferences[`${scope}Appearance`]
  return {
    typewriterMode: preferences[`${scope}TypewriterMode`],
    typewriterBlur: preferences[`${scope}TypewriterBlur`],
    typewriterBlurPx: preferences[`${scope}TypewriterBlurPx`],
    quillwardMode: preferences[`${scope}QuillwardMode`],
    dimMode: preferences[`${scope}DimMode`],
    dimScope: preferences[`${scope}DimScope`],
    paragraphIndentRule: appearance.paragraphIndent,
    defaultTextAlign: appearance.textAlignPreset,
    showDocumentOutline: preferences.showDocumentOutline,
    fixedToolbar: preferences.fixedEditorToolbar,
    showBubbleMenuWithFixedToolbar: preferences.showBubbleMenuWithFixedToolbar,
    fixedToolbarPosition: preferences.fixedEditorToolbarPosition,
  }
}

import type {
  EditorAppearancePreferences,
  EditorAppearanceValues,
} from '@shared/preferences/editor-view-preferences'

/** What the preview, the toolbar and its panels share. */
export type Studio = {
  readonly appearance: EditorAppearancePreferences
  /** The background image, while the project has it. */
  readonly image: { readonly name: string; readonly url: string } | undefined
  readonly onUpdate: (patch: Partial<EditorAppearanceValues>) => void
}

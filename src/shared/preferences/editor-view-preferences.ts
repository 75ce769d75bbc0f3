import { appearancePreferenceFields } from './editor-appearance-fields'
import { editorViewFields, scopedViewFields, sharedViewFields } from './editor-view-fields'
import { defaultsOf, type FieldValues } from './preference-fields'

/** The two kinds of editor that each keep a look of their own. */
export const EDITOR_APPEARANCE_SCOPES = ['segment', 'concept'] as const
export type EditorAppearanceScope = (typeof EDITOR_APPEARANCE_SCOPES)[number]

type FontMode = 'default' | 'serif' | 'mono' | 'custom'

export type EditorAppearanceValues = FieldValues<typeof appearancePreferenceFields> & {
  readonly fontMode: FontMode
  readonly customFontFamily: string | null
  readonly titleFontMode: FontMode
  readonly customTitleFontFamily: string | null
}

/** How text looks in one kind of editor of a project. */
export type EditorAppearancePreferences = EditorAppearanceValues & {
  readonly projectId: number
  readonly scope: EditorAppearanceScope
}

export const DEFAULT_EDITOR_APPEARANCE_PREFERENCES: EditorAppearanceValues = {
  fontMode: 'default',
  customFontFamily: null,
  titleFontMode: 'serif',
  customTitleFontFamily: null,
  ...defaultsOf(appearancePreferenceFields),
}

/** Chapters have their title in the middle, entries about the world on the left. */
export const defaultEditorAppearanceValues = (
  scope: EditorAppearanceScope,
): EditorAppearanceValues => ({
  ...DEFAULT_EDITOR_APPEARANCE_PREFERENCES,
  titleTextAlignPreset: scope === 'segment' ? 'center' : 'left',
})

export const defaultEditorAppearancePreferences = (
  projectId: number,
  scope: EditorAppearanceScope,
): EditorAppearancePreferences => ({ projectId, scope, ...defaultEditorAppearanceValues(scope) })

export type EditorViewSwitches = FieldValues<typeof editorViewFields>

export const DEFAULT_EDITOR_VIEW_SWITCHES = defaultsOf(editorViewFields)

/** What one kind of editor goes back to; the other keeps what is its own. */
export const defaultViewSwitchesFor = (scope: EditorAppearanceScope) =>
  defaultsOf({ ...sharedViewFields, ...scopedViewFields[scope] })

export type EditorViewPreferences = EditorViewSwitches & {
  readonly projectId: number
  readonly segmentAppearance: EditorAppearancePreferences
  readonly conceptAppearance: EditorAppearancePreferences
}

const NO_PROJECT = -1

/** What pages show until a project's own preferences have arrived. */
export const DEFAULT_EDITOR_VIEW_PREFERENCES: Omit<EditorViewPreferences, 'projectId'> = {
  ...DEFAULT_EDITOR_VIEW_SWITCHES,
  segmentAppearance: defaultEditorAppearancePreferences(NO_PROJECT, 'segment'),
  conceptAppearance: defaultEditorAppearancePreferences(NO_PROJECT, 'concept'),
}

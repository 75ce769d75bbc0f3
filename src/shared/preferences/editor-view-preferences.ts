import {
  PARAGRAPH_INDENT_EM_DEFAULT,
  type ParagraphIndentRule,
} from '../typography/paragraph-indent-types'

/** The two kinds of editor that each keep a look of their own. */
export const EDITOR_APPEARANCE_SCOPES = ['segment', 'concept'] as const
export type EditorAppearanceScope = (typeof EDITOR_APPEARANCE_SCOPES)[number]

export const SEGMENT_CONCEPT_WIDTH_PX_MAX = 1200

type FontMode = 'default' | 'serif' | 'mono' | 'custom'

export type EditorAppearanceValues = {
  readonly fontMode: FontMode
  readonly customFontFamily: string | null
  readonly titleFontMode: FontMode
  readonly customTitleFontFamily: string | null
  readonly widthPx: number
  readonly fontSizePx: number
  readonly titleSizePx: number
  readonly fontWeight: number
  readonly titleFontWeight: number
  readonly paragraphSpacingPx: number
  readonly titleSpacingPx: number
  readonly lineHeight: number
  readonly textAlignPreset: 'left' | 'center' | 'justify'
  readonly titleTextAlignPreset: 'left' | 'center' | 'right'
  readonly hyphenation: boolean
  readonly paragraphIndent: ParagraphIndentRule
  readonly paragraphIndentEm: number
  readonly backgroundImageId: number | null
  readonly backgroundImageOpacity: number
  readonly backgroundImageSize: 'cover' | 'contain' | 'auto'
  readonly backgroundImagePositionX: number
  readonly backgroundImagePositionY: number
  readonly backgroundImageBlur: number
  readonly backgroundImageZoom: number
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
  widthPx: 896,
  fontSizePx: 16,
  titleSizePx: 36,
  fontWeight: 400,
  titleFontWeight: 600,
  paragraphSpacingPx: 18,
  titleSpacingPx: 18,
  lineHeight: 1.6,
  textAlignPreset: 'left',
  titleTextAlignPreset: 'left',
  hyphenation: false,
  paragraphIndent: 'none',
  paragraphIndentEm: PARAGRAPH_INDENT_EM_DEFAULT,
  backgroundImageId: null,
  backgroundImageOpacity: 0.25,
  backgroundImageSize: 'cover',
  backgroundImagePositionX: 50,
  backgroundImagePositionY: 50,
  backgroundImageBlur: 0,
  backgroundImageZoom: 1,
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

type DimScope = 'block' | 'sentence'

/** What a project's editors show around the text, and how they help to keep writing. */
export type EditorViewSwitches = {
  readonly showSegmentScrollbar: boolean
  readonly showConceptScrollbar: boolean
  readonly showDocumentOutline: boolean
  readonly showManuscriptScrollbar: boolean
  readonly showSegmentReferences: boolean
  readonly showConceptReferences: boolean
  readonly highlightDialogue: boolean
  readonly dialogueHighlightMode: 'quotes' | 'raya'
  readonly segmentTypewriterMode: boolean
  readonly segmentTypewriterBlur: boolean
  readonly segmentTypewriterBlurPx: number
  readonly segmentQuillwardMode: boolean
  readonly segmentDimMode: boolean
  readonly segmentDimScope: DimScope
  readonly segmentConversationFocus: boolean
  readonly conceptTypewriterMode: boolean
  readonly conceptTypewriterBlur: boolean
  readonly conceptTypewriterBlurPx: number
  readonly conceptQuillwardMode: boolean
  readonly conceptDimMode: boolean
  readonly conceptDimScope: DimScope
  readonly zenMode: boolean
  readonly fixedEditorToolbar: boolean
  readonly showBubbleMenuWithFixedToolbar: boolean
  readonly fixedEditorToolbarPosition: 'top' | 'bottom'
  readonly conceptLinkSuggestions: boolean
  readonly showRelationshipGraphMentions: boolean
}

export type EditorViewPreferences = EditorViewSwitches & {
  readonly projectId: number
  readonly segmentAppearance: EditorAppearancePreferences
  readonly conceptAppearance: EditorAppearancePreferences
}

const NO_PROJECT = -1

/** What pages show until a project's own preferences have arrived. */
export const DEFAULT_EDITOR_VIEW_PREFERENCES: Omit<EditorViewPreferences, 'projectId'> = {
  showSegmentScrollbar: false,
  showConceptScrollbar: false,
  showDocumentOutline: true,
  showManuscriptScrollbar: false,
  showSegmentReferences: true,
  showConceptReferences: true,
  highlightDialogue: false,
  dialogueHighlightMode: 'quotes',
  segmentTypewriterMode: false,
  segmentTypewriterBlur: false,
  segmentTypewriterBlurPx: 2,
  segmentQuillwardMode: false,
  segmentDimMode: false,
  segmentDimScope: 'block',
  segmentConversationFocus: false,
  conceptTypewriterMode: false,
  conceptTypewriterBlur: false,
  conceptTypewriterBlurPx: 2,
  conceptQuillwardMode: false,
  conceptDimMode: false,
  conceptDimScope: 'block',
  zenMode: false,
  fixedEditorToolbar: false,
  showBubbleMenuWithFixedToolbar: true,
  fixedEditorToolbarPosition: 'bottom',
  conceptLinkSuggestions: true,
  showRelationshipGraphMentions: true,
  segmentAppearance: defaultEditorAppearancePreferences(NO_PROJECT, 'segment'),
  conceptAppearance: defaultEditorAppearancePreferences(NO_PROJECT, 'concept'),
}

import { choice, flag, number } from './preference-fields'

const blurPx = number(2, { min: 0.5, max: 8 })
const dimScope = choice('block', 'sentence')

/** What each kind of editor has for itself. */
export const scopedViewFields = {
  segment: {
    showSegmentScrollbar: flag(false),
    showSegmentReferences: flag(true),
    segmentTypewriterMode: flag(false),
    segmentTypewriterBlur: flag(false),
    segmentTypewriterBlurPx: blurPx,
    segmentQuillwardMode: flag(false),
    segmentDimMode: flag(false),
    segmentDimScope: dimScope,
    segmentConversationFocus: flag(false),
  },
  concept: {
    showConceptScrollbar: flag(false),
    showConceptReferences: flag(true),
    conceptTypewriterMode: flag(false),
    conceptTypewriterBlur: flag(false),
    conceptTypewriterBlurPx: blurPx,
    conceptQuillwardMode: flag(false),
    conceptDimMode: flag(false),
    conceptDimScope: dimScope,
  },
}

export const sharedViewFields = {
  showDocumentOutline: flag(true),
  showManuscriptScrollbar: flag(false),
  highlightDialogue: flag(false),
  dialogueHighlightMode: choice('quotes', 'raya'),
  zenMode: flag(false),
  fixedEditorToolbar: flag(false),
  showBubbleMenuWithFixedToolbar: flag(true),
  fixedEditorToolbarPosition: choice('bottom', 'top'),
  conceptLinkSuggestions: flag(true),
  showRelationshipGraphMentions: flag(true),
}

/**
 * What a project's editors show around the text, and how they help to keep writing. Type, default and
 * storing follow from a row; its column in `editorViewPreferencesTable` has the same name in snake case.
 */
export const editorViewFields = {
  ...sharedViewFields,
  ...scopedViewFields.segment,
  ...scopedViewFields.concept,
}

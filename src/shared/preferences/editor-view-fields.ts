import { choice, flag, number } from './preference-fields'

const blurPx = number(2, { min: 0.5, max: 8 })
const dimScope = choice('block', 'sentence')

/**
 * What a project's editors show around the text, and how they help to keep writing. Type, default and
 * storing follow from a row; its column in `editorViewPreferencesTable` has the same name in snake case.
 */
export const editorViewFields = {
  showSegmentScrollbar: flag(false),
  showConceptScrollbar: flag(false),
  showDocumentOutline: flag(true),
  showManuscriptScrollbar: flag(false),
  showSegmentReferences: flag(true),
  showConceptReferences: flag(true),
  highlightDialogue: flag(false),
  dialogueHighlightMode: choice('quotes', 'raya'),
  segmentTypewriterMode: flag(false),
  segmentTypewriterBlur: flag(false),
  segmentTypewriterBlurPx: blurPx,
  segmentQuillwardMode: flag(false),
  segmentDimMode: flag(false),
  segmentDimScope: dimScope,
  segmentConversationFocus: flag(false),
  conceptTypewriterMode: flag(false),
  conceptTypewriterBlur: flag(false),
  conceptTypewriterBlurPx: blurPx,
  conceptQuillwardMode: flag(false),
  conceptDimMode: flag(false),
  conceptDimScope: dimScope,
  zenMode: flag(false),
  fixedEditorToolbar: flag(false),
  showBubbleMenuWithFixedToolbar: flag(true),
  fixedEditorToolbarPosition: choice('bottom', 'top'),
  conceptLinkSuggestions: flag(true),
  showRelationshipGraphMentions: flag(true),
}

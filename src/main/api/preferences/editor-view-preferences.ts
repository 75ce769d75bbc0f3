import { getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { editorViewPreferencesTable } from '@shared/db/schemas/editor-preferences'
import {
  DEFAULT_EDITOR_VIEW_PREFERENCES,
  type EditorViewPreferences,
  type EditorViewSwitches,
} from '@shared/preferences/editor-view-preferences'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { getEditorAppearancePreferences } from './editor-appearance-preferences'
import { choice, flag, fromColumns, number, toColumns } from './preference-fields'

const blurPx = (column: string) => number(column, 0.5, 8, 2)
const dimScope = (column: string) => choice(column, 'sentence', 'block')

const fields = {
  showSegmentScrollbar: flag('show_segment_scrollbar'),
  showConceptScrollbar: flag('show_concept_scrollbar'),
  showDocumentOutline: flag('show_document_outline'),
  showManuscriptScrollbar: flag('show_manuscript_scrollbar'),
  showSegmentReferences: flag('show_segment_references'),
  showConceptReferences: flag('show_concept_references'),
  highlightDialogue: flag('highlight_dialogue'),
  dialogueHighlightMode: choice('dialogue_highlight_mode', 'raya', 'quotes'),
  segmentTypewriterMode: flag('segment_typewriter_mode'),
  segmentTypewriterBlur: flag('segment_typewriter_blur'),
  segmentTypewriterBlurPx: blurPx('segment_typewriter_blur_px'),
  segmentQuillwardMode: flag('segment_quillward_mode'),
  segmentDimMode: flag('segment_dim_mode'),
  segmentDimScope: dimScope('segment_dim_scope'),
  segmentConversationFocus: flag('segment_conversation_focus'),
  conceptTypewriterMode: flag('concept_typewriter_mode'),
  conceptTypewriterBlur: flag('concept_typewriter_blur'),
  conceptTypewriterBlurPx: blurPx('concept_typewriter_blur_px'),
  conceptQuillwardMode: flag('concept_quillward_mode'),
  conceptDimMode: flag('concept_dim_mode'),
  conceptDimScope: dimScope('concept_dim_scope'),
  zenMode: flag('zen_mode'),
  fixedEditorToolbar: flag('fixed_editor_toolbar'),
  showBubbleMenuWithFixedToolbar: flag('show_bubble_menu_with_fixed_toolbar'),
  fixedEditorToolbarPosition: choice('fixed_editor_toolbar_position', 'top', 'bottom'),
  conceptLinkSuggestions: flag('concept_link_suggestions'),
  showRelationshipGraphMentions: flag('show_relationship_graph_mentions'),
}

export type EditorViewChange = Partial<EditorViewSwitches> & { readonly projectId: number }

export function getEditorViewPreferences(projectId: number): EditorViewPreferences {
  const row = getDb()
    .select()
    .from(editorViewPreferencesTable)
    .where(eq(editorViewPreferencesTable.project_id, projectId))
    .get()
  const { segment, concept } = getEditorAppearancePreferences(projectId)
  return {
    ...DEFAULT_EDITOR_VIEW_PREFERENCES,
    ...(row && fromColumns(fields, row)),
    projectId,
    segmentAppearance: segment,
    conceptAppearance: concept,
  }
}

export function upsertEditorViewPreferences(change: EditorViewChange): EditorViewPreferences {
  const { projectId: project_id, segmentConversationFocus: focus } = change
  if (focus !== undefined && typeof focus !== 'boolean') {
    throw new Error('Conversation focus must be a boolean')
  }
  const columns = toColumns(fields, withOneFocusMode(change))
  inTransaction(transaction => {
    transaction
      .insert(editorViewPreferencesTable)
      .values({ project_id, ...columns })
      .onConflictDoUpdate({
        target: editorViewPreferencesTable.project_id,
        set: { ...columns, updated_at: now },
      })
      .run()
    touchProjectInDatabase(project_id, transaction)
  })
  return getEditorViewPreferences(project_id)
}

/**
 * Only conversations in sight, or all but the current place faded: both at once leave nothing to
 * read. Switching one on switches the other off, whatever is stored.
 */
function withOneFocusMode(change: EditorViewChange): EditorViewChange {
  if (change.segmentConversationFocus) {
    return { ...change, segmentDimMode: false, segmentTypewriterBlur: false }
  }
  const isFading = change.segmentDimMode === true || change.segmentTypewriterBlur === true
  return isFading ? { ...change, segmentConversationFocus: false } : change
}

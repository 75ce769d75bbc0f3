/*
 * Reads and saves one row of editor switches per project and hands them out together with the
 * appearance of its segment and concept editors. A save settles which focus mode wins, turns the
 * named fields into columns, and upserts them and touches the project in one transaction. It then
 * reads everything back, so the caller gets the values as stored rather than as sent.
 */
import { getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import { editorViewPreferencesTable } from '@shared/db/schemas/editor-preferences'
import { editorViewFields } from '@shared/preferences/editor-view-fields'
import {
  DEFAULT_EDITOR_VIEW_PREFERENCES,
  type EditorViewPreferences,
  type EditorViewSwitches,
} from '@shared/preferences/editor-view-preferences'
import { fromColumns, toColumns } from '@shared/preferences/preference-fields'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { getEditorAppearancePreferences } from './editor-appearance-preferences'

export type EditorViewChange = Partial<EditorViewSwitches> & { readonly projectId: number }

export function getEditorViewPreferences(projectId: number): EditorViewPreferences {
  const row = getDb()
    .select()
    .from(editorViewPreferencesTable)
    .where(eq(editorViewPreferencesTable.project_id, projectId))
    .get()
  const { segment, concept } = getEditorAppearancePreferences(projectId)
  // Later spreads win: stored values cover the defaults, and the project and appearances come
  // last. Without a row, `row && …` is undefined and spreads to nothing.
  return {
    ...DEFAULT_EDITOR_VIEW_PREFERENCES,
    ...(row && fromColumns(editorViewFields, row)),
    projectId,
    segmentAppearance: segment,
    conceptAppearance: concept,
  }
}

export function upsertEditorViewPreferences(change: EditorViewChange): EditorViewPreferences {
  const { projectId: project_id, segmentConversationFocus: focus } = change
  // Pages may send what the type forbids, so 'yes' or null throws here, before the database is
  // touched; undefined means the change leaves the focus alone.
  if (focus !== undefined && typeof focus !== 'boolean') {
    throw new Error('Conversation focus must be a boolean')
  }
  const columns = toColumns(editorViewFields, withOneFocusMode(change))
  inTransaction(transaction => {
    // `columns` holds just what the change names, so on conflict the other columns keep their
    // stored values.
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
  // Focus wins when a change asks for both: focus and dim sent as true are stored as focus on, dim
  // off, blur off.
  if (change.segmentConversationFocus) {
    return { ...change, segmentDimMode: false, segmentTypewriterBlur: false }
  }
  // Only an explicit true counts; switching a fading mode off leaves the stored focus as it is.
  const isFading = change.segmentDimMode === true || change.segmentTypewriterBlur === true
  return isFading ? { ...change, segmentConversationFocus: false } : change
}

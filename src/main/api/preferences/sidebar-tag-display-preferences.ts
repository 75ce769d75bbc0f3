/*
 * Stores how tags are displayed in the sidebar, separately for segments and concepts. The scope of
 * a request picks the table, and both reading and saving then run the same steps on it. A save
 * converts the named fields, upserts them and touches the project in one transaction, and
 * afterwards reads the row back to return the complete preferences.
 */
import { getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import {
  sidebarConceptTagDisplayPreferencesTable,
  sidebarSegmentTagDisplayPreferencesTable,
} from '@shared/db/schemas/editor-preferences'
import { type FieldValues, fromColumns, toColumns } from '@shared/preferences/preference-fields'
import {
  DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES,
  sidebarDisplayFields,
} from '@shared/preferences/sidebar-tag-display-preferences'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'

export type SidebarTagDisplayScope = 'segments' | 'concepts'
export type SidebarTagDisplayPreferences = FieldValues<typeof sidebarDisplayFields> & {
  readonly projectId: number
}
export type SidebarTagDisplayChange = Partial<FieldValues<typeof sidebarDisplayFields>> & {
  readonly projectId: number
  readonly scope: SidebarTagDisplayScope
}

/**
 * Any scope other than 'segments' ends up at the concept table.
 */
const tableOf = (scope: SidebarTagDisplayScope) =>
  scope === 'segments'
    ? sidebarSegmentTagDisplayPreferencesTable
    : sidebarConceptTagDisplayPreferencesTable

export function getSidebarTagDisplayPreferences(
  projectId: number,
  scope: SidebarTagDisplayScope,
): SidebarTagDisplayPreferences {
  const table = tableOf(scope)
  const row = getDb().select().from(table).where(eq(table.project_id, projectId)).get()
  // It is either the row or the defaults, not a mix: `fromColumns` gives a value for each field,
  // so a stored row needs no defaults beneath it.
  return {
    ...(row ? fromColumns(sidebarDisplayFields, row) : DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES),
    projectId,
  }
}

export function upsertSidebarTagDisplayPreferences(
  change: SidebarTagDisplayChange,
): SidebarTagDisplayPreferences {
  const { projectId: project_id, scope } = change
  const table = tableOf(scope)
  // Runs ahead of the transaction, so a field that refuses its value stops the save before
  // anything is written.
  const columns = toColumns(sidebarDisplayFields, change)
  inTransaction(transaction => {
    // On conflict only the named columns and the time change; the rest of the row stays.
    transaction
      .insert(table)
      .values({ project_id, ...columns })
      .onConflictDoUpdate({ target: table.project_id, set: { ...columns, updated_at: now } })
      .run()
    touchProjectInDatabase(project_id, transaction)
  })
  return getSidebarTagDisplayPreferences(project_id, scope)
}

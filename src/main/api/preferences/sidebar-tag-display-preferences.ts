import { getDb, inTransaction } from '@main/db/database'
import { now } from '@shared/db/columns'
import {
  sidebarConceptTagDisplayPreferencesTable,
  sidebarSegmentTagDisplayPreferencesTable,
} from '@shared/db/schemas/editor-preferences'
import {
  DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES,
  SIDEBAR_TAG_DISPLAY_MAX_VISIBLE,
} from '@shared/preferences/sidebar-tag-display-preferences'
import { parseJson } from '@shared/utils/parse-json'
import { eq } from 'drizzle-orm'
import { touchProjectInDatabase } from '../project-activity/touch-project'
import { type FieldValues, flag, fromColumns, toColumns } from './preference-fields'

/** A style that does not exist is a mistake of the page, not a wish that could be put right. */
const style = <const Styles extends readonly [string, ...string[]]>(
  column: string,
  name: string,
  ...styles: Styles
) => ({
  column,
  write: (value: unknown): Styles[number] => {
    const known = styles.find(candidate => candidate === value)
    if (!known) throw new Error(`Invalid sidebar ${name} style`)
    return known
  },
  read: (stored: Styles[number]) => stored,
})

const tagCount = (value: unknown): number =>
  typeof value === 'number' && value >= 0 ? Math.floor(value) : SIDEBAR_TAG_DISPLAY_MAX_VISIBLE.all

const tagIds = (values: readonly unknown[]): number[] =>
  values.map(Number).filter(id => Number.isInteger(id) && id > 0)

const fields = {
  maxVisibleTags: { column: 'max_visible_tags', write: tagCount, read: tagCount },
  visibleTagIds: { column: 'visible_tag_ids_json', write: writeTagIds, read: readTagIds },
  tagStyle: style('tag_style', 'tag', 'full', 'compact'),
  listStyle: style('list_style', 'list', 'calm', 'colorful'),
  folderStyle: style('folder_style', 'folder', 'calm', 'colorful'),
  excludeAllConceptsFromWordCount: flag('exclude_all_concept_word_counts'),
  hoverPreviewEnabled: flag('hover_preview_enabled'),
  fadedDotBackgroundEnabled: flag('faded_dot_background_enabled'),
}

function writeTagIds(value: unknown): string {
  if (!Array.isArray(value)) throw new Error('Visible tags must be a list')
  return JSON.stringify(tagIds(value))
}

function readTagIds(stored: string): readonly number[] {
  const ids = parseJson(stored)
  return Array.isArray(ids) ? tagIds(ids) : []
}

export type SidebarTagDisplayScope = 'segments' | 'concepts'
export type SidebarTagDisplayPreferences = FieldValues<typeof fields> & {
  readonly projectId: number
}
export type SidebarTagDisplayChange = Partial<FieldValues<typeof fields>> & {
  readonly projectId: number
  readonly scope: SidebarTagDisplayScope
}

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
  return {
    ...(row ? fromColumns(fields, row) : DEFAULT_SIDEBAR_TAG_DISPLAY_PREFERENCES),
    projectId,
  }
}

export function upsertSidebarTagDisplayPreferences(
  change: SidebarTagDisplayChange,
): SidebarTagDisplayPreferences {
  const { projectId: project_id, scope } = change
  const table = tableOf(scope)
  const columns = toColumns(fields, change)
  inTransaction(transaction => {
    transaction
      .insert(table)
      .values({ project_id, ...columns })
      .onConflictDoUpdate({ target: table.project_id, set: { ...columns, updated_at: now } })
      .run()
    touchProjectInDatabase(project_id, transaction)
  })
  return getSidebarTagDisplayPreferences(project_id, scope)
}

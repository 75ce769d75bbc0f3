import type { SqliteConnection } from '@main/db/open-database'
import { tableExists } from '@main/db/schema-queries'
import type { Findings, SideChanges, ThreeWay } from './findings'
import {
  isInTrash,
  type Row,
  readRowsByUuid,
  readSharedColumns,
  selectRows,
  serializeRow,
} from './table-rows'

/** Derived from documents, history, bookkeeping, how a page is shown, and the documents themselves. */
const NOT_STRUCTURED_TABLES = new Set([
  ...['__drizzle_migrations', 'workspace_identity', 'segments', 'concepts'],
  ...['entity_links', 'external_link_occurrences', 'dialogue_attributions'],
  ...['daily_word_counts', 'daily_writing_stats', 'word_count_events', 'project_word_count_totals'],
  ...['document_branches', 'document_revisions', 'document_revision_images', 'versions'],
  ...['editor_view_preferences', 'concept_sidebar_visibility'],
  ...['sidebar_concept_tag_display_preferences', 'sidebar_segment_tag_display_preferences'],
])

/** Columns that the program changes by itself, or that only tell how a page is shown. */
const UNCOMPARED_COLUMNS: Readonly<Record<string, readonly string[]>> = {
  folders: ['sidebar_section_order'],
  music_tracks: ['duration'],
  project_blocks: ['usage_count', 'last_used_at'],
  project_external_links: ['usage_count', 'last_used_at'],
  readable_backup_settings: [
    ...['last_run_at', 'last_success_at', 'last_error'],
    ...['initial_sync_status', 'initial_sync_total', 'initial_sync_completed'],
  ],
}

/** Of a row that is there as soon as a switch of the page was used, only these are the writer's work. */
const COMPARED_COLUMNS: Readonly<Record<string, readonly string[]>> = {
  graph_preferences: ['groups_json', 'group_hostilities_json'],
}

function listComparedColumns(table: string, shared: readonly string[]): readonly string[] {
  const uncompared = ['id', 'created_at', 'updated_at', ...(UNCOMPARED_COLUMNS[table] ?? [])]
  return COMPARED_COLUMNS[table] ?? shared.filter(column => !uncompared.includes(column))
}

/** Whether a new row comes along with the documents that use it. */
type IsCarried = (table: string, row: Row) => boolean

/** A link that a save made for an address in a text; saving the merged text makes it here too. */
const isLinkFromText: IsCarried = (table, { note, last_used_at }) =>
  table === 'project_external_links' && note === null && last_used_at !== null

/** Compares every table that is neither a document nor derived from one. */
export function compareStructuredTables(databases: ThreeWay<SqliteConnection>, findings: Findings) {
  const { base, local, remote } = databases
  const usedImages = collectRemoteImageRefs(remote, findings)
  const isCarriedFromRemote: IsCarried = (table, row) => {
    if (table !== 'images') return isLinkFromText(table, row)
    const isUsed = usedImages.has(`id:${row.id}`) || usedImages.has(`url:${row.url}`)
    if (isUsed) findings.importableRemoteImageUuids.push(String(row.uuid))
    return isUsed
  }
  for (const table of new Set([base, local, remote].flatMap(listUserTables))) {
    compareTable(databases, table, findings, isCarriedFromRemote)
  }
}

export function compareTable(
  { base, local, remote }: ThreeWay<SqliteConnection>,
  table: string,
  findings: Findings,
  isCarriedFromRemote: IsCarried = isLinkFromText,
): void {
  if (NOT_STRUCTURED_TABLES.has(table)) return
  const onThis = { base, target: local, other: remote, table }
  const onOther = { base, target: remote, other: local, table }
  compareTableSide(onThis, findings.local, isLinkFromText)
  compareTableSide(onOther, findings.remote, isCarriedFromRemote)
}

const listUserTables = (connection: SqliteConnection) =>
  connection
    .prepare<[], string>(
      `SELECT name FROM sqlite_master
      WHERE type = 'table' AND name NOT LIKE 'sqlite_%' AND name NOT LIKE 'search_index%'`,
    )
    .pluck()
    .all()

/** What the revisions show that a merge brings along: those of its documents and of earlier merges. */
function collectRemoteImageRefs(remote: SqliteConnection, { documents }: Findings): Set<string> {
  const imported = documents.filter(plan => plan.remoteContentChanged || plan.remoteHistoryChanged)
  const idsOf = (ownerType: string) =>
    JSON.stringify(imported.flatMap(plan => (plan.ownerType === ownerType ? plan.remoteId : [])))
  const references = remote
    .prepare<[string, string], string>(
      `SELECT DISTINCT reference FROM document_revision_images
      JOIN document_revisions AS revision ON revision.id = revision_id
      JOIN document_branches AS branch ON branch.id = revision.branch_id
      WHERE imported_from_device IS NOT NULL
        OR segment_id IN (SELECT value FROM json_each(?))
        OR concept_id IN (SELECT value FROM json_each(?))`,
    )
    .pluck()
    .all(idsOf('segment'), idsOf('concept'))
  return new Set(references)
}

type TableSide = Readonly<Record<'base' | 'target' | 'other', SqliteConnection>> & {
  readonly table: string
}

/** Finds what changed in the target since the base. What the other side changed alike is no news. */
function compareTableSide(side: TableSide, changes: SideChanges, isCarried: IsCarried): void {
  const { base, target, other, table } = side
  const shared = readSharedColumns([base, target], table)
  // With another schema there, nothing counts as changed alike.
  const isComparable = readSharedColumns([base, target, other], table).length === shared.length
  const there = isComparable ? other : base
  const columns = listComparedColumns(table, shared)
  const serialize = (row: Row) => serializeRow(row, columns)
  const isFilled = (row: Row) => columns.some(column => row[column] !== '[]')

  if (shared.length === 0) {
    changes.hasStructuredChanges ||= tableExists(base, table) || tableExists(target, table)
  } else if (shared.includes('uuid')) {
    const rowsOf = (connection: SqliteConnection) => readRowsByUuid(connection, table, shared)
    const rows = { before: rowsOf(base), after: rowsOf(target), there: rowsOf(there) }
    countChanges(rows, changes, serialize, row => isCarried(table, row))
  } else {
    const contentOf = (connection: SqliteConnection) =>
      selectRows(connection, table, shared).filter(isFilled).map(serialize).sort().join('\n')
    const content = contentOf(target)
    changes.hasStructuredChanges ||= content !== contentOf(base) && content !== contentOf(there)
  }
}

type RowsByUuid = ReadonlyMap<string, Row>

function countChanges(
  { before, after, there }: Readonly<Record<'before' | 'after' | 'there', RowsByUuid>>,
  changes: SideChanges,
  serialize: (row: Row) => string,
  isCarried: (row: Row) => boolean,
): void {
  const stateIn = (rows: RowsByUuid, uuid: string) => {
    const row = rows.get(uuid)
    return row && serialize(row)
  }
  for (const uuid of new Set([...before.keys(), ...after.keys()])) {
    const [old, row] = [before.get(uuid), after.get(uuid)]
    const state = stateIn(after, uuid)
    if (state === stateIn(before, uuid) || state === stateIn(there, uuid)) continue
    if (!old && row && isCarried(row)) continue
    changes.hasStructuredChanges = true
    if (!old) changes.createdCount += 1
    else if (!row || (isInTrash(row) && !isInTrash(old))) changes.deletedCount += 1
  }
}

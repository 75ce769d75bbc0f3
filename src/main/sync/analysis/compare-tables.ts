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

/** Derived from documents, history, bookkeeping, and the documents themselves. */
const NOT_STRUCTURED_TABLES = new Set([
  ...['__drizzle_migrations', 'workspace_identity', 'segments', 'concepts'],
  ...['entity_links', 'external_link_occurrences', 'dialogue_attributions'],
  ...['daily_word_counts', 'daily_writing_stats', 'word_count_events', 'project_word_count_totals'],
  ...['document_branches', 'document_revisions', 'document_revision_images', 'versions'],
])

/** Columns that the program changes by itself while the writer edits documents. */
const UNCOMPARED_COLUMNS: Readonly<Record<string, readonly string[]>> = {
  projects: ['updated_at'],
  project_external_links: ['usage_count', 'last_used_at', 'updated_at'],
  readable_backup_settings: [
    ...['last_run_at', 'last_success_at', 'last_error', 'updated_at'],
    ...['initial_sync_status', 'initial_sync_total', 'initial_sync_completed'],
  ],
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
    if (NOT_STRUCTURED_TABLES.has(table)) continue
    compareTableSide({ base, target: local, table }, findings.local, isLinkFromText)
    compareTableSide({ base, target: remote, table }, findings.remote, isCarriedFromRemote)
  }
}

const listUserTables = (connection: SqliteConnection) =>
  connection
    .prepare<[], string>(
      `SELECT name FROM sqlite_master
      WHERE type = 'table' AND name NOT LIKE 'sqlite_%' AND name NOT LIKE 'search_index%'`,
    )
    .pluck()
    .all()

function collectRemoteImageRefs(remote: SqliteConnection, { documents }: Findings): Set<string> {
  const imported = documents.filter(plan => plan.remoteContentChanged || plan.remoteHistoryChanged)
  const referencesOf = (ownerType: string) =>
    remote
      .prepare<[string], string>(
        `SELECT DISTINCT reference FROM document_revision_images
        JOIN document_revisions AS revision ON revision.id = revision_id
        JOIN document_branches AS branch ON branch.id = revision.branch_id
        WHERE branch.${ownerType}_id IN (SELECT value FROM json_each(?))`,
      )
      .pluck()
      .all(
        JSON.stringify(
          imported.filter(plan => plan.ownerType === ownerType).map(plan => plan.remoteId),
        ),
      )
  return new Set(['segment', 'concept'].flatMap(referencesOf))
}

type TablePair = {
  readonly base: SqliteConnection
  readonly target: SqliteConnection
  readonly table: string
}

function compareTableSide(pair: TablePair, changes: SideChanges, isCarried: IsCarried): void {
  const { base, target, table } = pair
  const shared = readSharedColumns([base, target], table)
  const uncompared = ['id', ...(UNCOMPARED_COLUMNS[table] ?? [])]
  const columns = shared.filter(column => !uncompared.includes(column))
  const serialize = (row: Row) => serializeRow(row, columns)

  if (shared.length === 0) {
    changes.hasStructuredChanges ||= tableExists(base, table) || tableExists(target, table)
  } else if (shared.includes('uuid')) {
    const [before, after] = [
      readRowsByUuid(base, table, shared),
      readRowsByUuid(target, table, shared),
    ]
    countChanges(before, after, changes, serialize, row => isCarried(table, row))
  } else {
    const contentOf = (connection: SqliteConnection) =>
      selectRows(connection, table, shared).map(serialize).sort().join('\n')
    changes.hasStructuredChanges ||= contentOf(base) !== contentOf(target)
  }
}

function countChanges(
  before: ReadonlyMap<string, Row>,
  after: ReadonlyMap<string, Row>,
  changes: SideChanges,
  serialize: (row: Row) => string,
  isCarried: (row: Row) => boolean,
): void {
  const created = [...after].filter(([uuid, row]) => !before.has(uuid) && !isCarried(row))
  changes.createdCount += created.length
  changes.hasStructuredChanges ||= created.length > 0
  for (const [uuid, old] of before) {
    const row = after.get(uuid)
    if (!row || (isInTrash(row) && !isInTrash(old))) changes.deletedCount += 1
    changes.hasStructuredChanges ||= !row || serialize(row) !== serialize(old)
  }
}

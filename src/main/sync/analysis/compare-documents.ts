import type { SqliteConnection } from '@main/db/open-database'
import type { DocumentKind } from '@shared/content/rich-content'
import { type Findings, mapThreeWay, SIDES, type ThreeWay } from './findings'
import { createMovePlanner } from './plan-move'
import {
  createRevisionLookup,
  isInTrash,
  type Row,
  readRowsByUuid,
  readSharedColumns,
  serializeRow,
} from './table-rows'

export const DOCUMENT_TABLES = { segment: 'segments', concept: 'concepts' } as const

/** Large, and only read for a row without a content hash. */
const TEXT_COLUMNS = ['description', 'planning_excerpt']

/** What a merge carries over or derives. A change to any other column is a structured one. */
const HANDLED_COLUMNS = [
  ...['id', 'uuid', 'project_id', 'created_at', 'updated_at', 'content_hash', 'word_count'],
  ...['name', 'folder_id', 'position', 'type_id', 'deleted_at'],
]

type Comparison = {
  readonly ownerType: DocumentKind
  readonly findings: Findings
  readonly metaColumns: readonly string[]
  readonly planMove: ReturnType<typeof createMovePlanner>
}

type Edits = {
  readonly local: boolean
  readonly remote: boolean
  readonly remoteHistory: boolean
  readonly hasGoneBack: boolean
}

/** Compares all segments, or all concepts, three ways. */
export function compareDocuments(
  databases: ThreeWay<SqliteConnection>,
  ownerType: DocumentKind,
  findings: Findings,
): void {
  const table = DOCUMENT_TABLES[ownerType]
  const shared = readSharedColumns(Object.values(databases), table)
  const columns = shared.filter(column => !TEXT_COLUMNS.includes(column))
  const rows = mapThreeWay(databases, each => readRowsByUuid(each, table, columns))
  for (const side of SIDES) {
    const created = [...rows[side].keys()].filter(uuid => !rows.base.has(uuid)).length
    findings[side].createdCount += created
    if (side === 'remote' && created > 0) findings.newDocumentsOnRemote = true
  }

  const metaColumns = columns.filter(column => !HANDLED_COLUMNS.includes(column))
  const comparison = { ownerType, findings, metaColumns, planMove: createMovePlanner(databases) }
  const findEdits = createEditFinder(databases, ownerType)
  for (const [uuid, base] of rows.base) {
    const held = { local: rows.local.get(uuid), remote: rows.remote.get(uuid) }
    const edits = findEdits(base, held.local, held.remote)
    for (const side of SIDES)
      if (edits[side]) findings[side].editedNames.push(`${held[side]?.name}`)
    const { local, remote } = held
    if (local && remote) compareKeptDocument({ base, local, remote }, edits, comparison)
    else if (local || remote) compareGoneDocument(local ? 'remote' : 'local', edits, findings)
  }
}

function createEditFinder(databases: ThreeWay<SqliteConnection>, ownerType: DocumentKind) {
  const texts = mapThreeWay(databases, each =>
    each.prepare(`SELECT description FROM ${DOCUMENT_TABLES[ownerType]} WHERE id = ?`).pluck(),
  )
  const baseHeads = readPrimaryHeads(databases.base, ownerType)
  const remoteHeads = readPrimaryHeads(databases.remote, ownerType)
  const findLocalRevision = createRevisionLookup(databases.local)
  const findRemoteRevision = createRevisionLookup(databases.remote)

  const isEdited = (side: 'local' | 'remote', base: Row, row: Row | undefined) => {
    if (!row) return false
    if (base.content_hash && row.content_hash) return base.content_hash !== row.content_hash
    return texts.base.get(base.id) !== texts[side].get(row.id)
  }

  return (base: Row, local: Row | undefined, remote: Row | undefined): Edits => {
    const sharedHead = baseHeads.get(base.id)
    const head = remoteHeads.get(remote?.id)
    const hasNewHead = head !== undefined && head !== sharedHead
    return {
      local: isEdited('local', base, local),
      remote: isEdited('remote', base, remote),
      remoteHistory: hasNewHead && findLocalRevision(head) === undefined,
      hasGoneBack:
        sharedHead !== undefined &&
        [findLocalRevision, findRemoteRevision].some(find => find(sharedHead) === undefined),
    }
  }
}

/** The uuid of each document's newest revision, by document id. */
function readPrimaryHeads(connection: SqliteConnection, ownerType: DocumentKind) {
  const query = `
    SELECT ${ownerType}_id, head.uuid FROM document_branches
    JOIN document_revisions AS head ON head.id = head_id
    WHERE is_primary AND ${ownerType}_id IS NOT NULL`
  return new Map<unknown, string>(connection.prepare<[], [number, string]>(query).raw().all())
}

function compareGoneDocument(goneFrom: 'local' | 'remote', edits: Edits, findings: Findings): void {
  findings[goneFrom].deletedCount += 1
  if (edits.local || edits.remote || edits.remoteHistory) findings.deleteConflict = true
  else if (goneFrom === 'remote') findings.remoteStructured = true
}

function compareKeptDocument(rows: ThreeWay<Row>, edits: Edits, comparison: Comparison): void {
  const { findings, metaColumns, ownerType } = comparison
  const { base, local, remote } = rows
  const trashedOn = (side: 'local' | 'remote') => !isInTrash(base) && isInTrash(rows[side])
  const hasMetaChanges = (side: 'local' | 'remote') =>
    serializeRow(rows[side], metaColumns) !== serializeRow(base, metaColumns)
  for (const side of SIDES) {
    if (trashedOn(side)) findings[side].deletedCount += 1
    if (hasMetaChanges(side)) findings[side].hasStructuredChanges = true
  }
  if ((trashedOn('local') && edits.remote) || (trashedOn('remote') && edits.local)) {
    findings.deleteConflict = true
    return
  }

  const isRestoredThereOnly = isInTrash(base) && isInTrash(local) && !isInTrash(remote)
  const isRenamedThere = remote.name !== base.name && remote.name !== local.name
  const isRenamedHere = local.name !== base.name
  // When both edited the text, the merged title decides the name.
  const isRenameConflict = isRenamedThere && isRenamedHere && !(edits.local && edits.remote)
  const move = comparison.planMove(rows)
  if (isRestoredThereOnly || isRenameConflict || move === 'conflict' || hasMetaChanges('remote')) {
    findings.remoteStructured = true
    return
  }

  const changes = {
    remoteContentChanged: edits.remote,
    remoteHistoryChanged: edits.remoteHistory,
    remoteSoftDeleteAt: trashedOn('remote') && !isInTrash(local) ? Number(remote.deleted_at) : null,
    remoteRename: isRenamedThere && !isRenamedHere ? String(remote.name) : null,
    remoteMove: move,
  }
  if (Object.values(changes).every(change => change === null || change === false)) return
  findings.documents.push({
    ownerType,
    uuid: String(base.uuid),
    localId: Number(local.id),
    remoteId: Number(remote.id),
    projectId: Number(local.project_id),
    hasGoneBack: edits.hasGoneBack,
    ...changes,
  })
}

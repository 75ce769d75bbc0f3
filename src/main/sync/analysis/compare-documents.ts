import { UNFINISHED } from '@main/db/live-rows'
import type { SqliteConnection } from '@main/db/open-database'
import type { DocumentKind } from '@shared/content/rich-content'
import {
  type DocumentPlan,
  type Findings,
  type GoneBack,
  mapThreeWay,
  SIDES,
  type ThreeWay,
} from './findings'
import { isWork } from './owners'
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

const PLACE_COLUMNS = ['folder_id', 'position', 'type_id', 'deleted_at']

/** What a merge carries over or derives. A change to any other work is a structured one. */
const HANDLED_COLUMNS = [
  'uuid',
  'project_id',
  'name',
  'content_hash',
  'word_count',
  ...PLACE_COLUMNS,
]

type Comparison = {
  readonly ownerType: DocumentKind
  readonly findings: Findings
  readonly metaColumns: readonly string[]
  readonly planMove: ReturnType<typeof createMovePlanner>
  readonly findEdits: ReturnType<typeof createEditFinder>
}

type Edits = {
  readonly local: boolean
  readonly remote: boolean
  readonly remoteHistory: boolean
  /** Both computers hold the same text by now. */
  readonly areAlike: boolean
  readonly goneBack: GoneBack | null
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
  const rows = mapThreeWay(databases, each => readDocuments(each, table, columns))
  const metaColumns = columns.filter(
    column => isWork(table, column) && !HANDLED_COLUMNS.includes(column),
  )
  const planMove = createMovePlanner(databases)
  const findEdits = createEditFinder(databases, ownerType)
  const comparison = { ownerType, findings, metaColumns, planMove, findEdits }
  compareNewDocuments(rows, comparison)
  for (const [uuid, base] of rows.base) {
    const held = { local: rows.local.get(uuid), remote: rows.remote.get(uuid) }
    const edits = findEdits(base, held.local, held.remote)
    for (const side of SIDES)
      if (edits[side] && !edits.areAlike) findings[side].edited.set(uuid, `${held[side]?.name}`)
    const { local, remote } = held
    if (local && remote) compareKeptDocument({ base, local, remote }, edits, comparison)
    else if (local) compareGoneDocument({ base, kept: local, keptBy: 'local' }, edits, findings)
    else if (remote) compareGoneDocument({ base, kept: remote, keptBy: 'remote' }, edits, findings)
  }
}

/** Those of a deleted book read as gone, though its rows follow later: edits would go with them unasked. */
function readDocuments(connection: SqliteConnection, table: string, columns: readonly string[]) {
  const unfinished = connection
    .prepare<[number], unknown>('SELECT id FROM projects WHERE archived = ?')
    .pluck()
    .all(UNFINISHED)
  const rows = [...readRowsByUuid(connection, table, columns)]
  return new Map(rows.filter(([, { project_id }]) => !unfinished.includes(project_id)))
}

/** A document that is new on both sides came here with an earlier merge. Its name comes with its text. */
function compareNewDocuments(
  rows: ThreeWay<ReadonlyMap<string, Row>>,
  { ownerType, findings, metaColumns, findEdits }: Comparison,
): void {
  const stateOf = (row: Row) => serializeRow(row, [...PLACE_COLUMNS, ...metaColumns])
  const isNewHere = (uuid: string) => !rows.base.has(uuid)
  for (const [uuid, { name }] of rows.local) {
    if (isNewHere(uuid) && !rows.remote.has(uuid)) findings.local.created.set(uuid, `${name}`)
  }
  for (const [uuid, remote] of rows.remote) {
    if (!isNewHere(uuid)) continue
    const local = rows.local.get(uuid)
    if (!local) findings.remote.created.set(uuid, `${remote.name}`)
    if (!local || stateOf(local) !== stateOf(remote)) {
      findings.newDocumentsOnRemote = true
      continue
    }
    const { areAlike, remoteHistory: remoteHistoryChanged } = findEdits(undefined, local, remote)
    if (areAlike && !remoteHistoryChanged) continue
    const changes = { remoteContentChanged: !areAlike, remoteHistoryChanged }
    findings.documents.push({ ...describePlan(ownerType, local, remote), ...changes })
  }
}

function createEditFinder(databases: ThreeWay<SqliteConnection>, ownerType: DocumentKind) {
  const texts = mapThreeWay(databases, each =>
    each.prepare(`SELECT description FROM ${DOCUMENT_TABLES[ownerType]} WHERE id = ?`).pluck(),
  )
  const baseBranches = readPrimaryBranches(databases.base, ownerType)
  const remoteBranches = readPrimaryBranches(databases.remote, ownerType)
  const findLocalRevision = createRevisionLookup(databases.local)
  const findRemoteRevision = createRevisionLookup(databases.remote)
  const isPutAside = mapThreeWay(databases, createPutAsideLookup)

  type Side = keyof typeof texts
  const areAlike = (side: Side, row: Row, otherSide: Side, other: Row) =>
    row.content_hash && other.content_hash
      ? row.content_hash === other.content_hash
      : texts[side].get(row.id) === texts[otherSide].get(other.id)

  const isEdited = (side: Side, row: Row | undefined, base: Row | undefined) =>
    !!row && !!base && !areAlike('base', base, side, row)

  return (base: Row | undefined, local: Row | undefined, remote: Row | undefined): Edits => {
    const shared = baseBranches.get(base?.id)
    const head = remoteBranches.get(remote?.id)?.head
    const hasNewHead = head !== undefined && head !== shared?.head
    return {
      local: isEdited('local', local, base),
      remote: isEdited('remote', remote, base),
      areAlike: !!local && !!remote && areAlike('local', local, 'remote', remote),
      remoteHistory: hasNewHead && findLocalRevision(head) === undefined,
      goneBack: shared ? findGoneBack(shared) : null,
    }
  }

  function findGoneBack({ branch, head: from }: PrimaryBranch): GoneBack | null {
    // A merge goes on with the database in which another branch was made primary.
    const hasLeftBranch = isPutAside.local(branch) && !isPutAside.remote(branch)
    const local = hasLeftBranch || findLocalRevision(from) === undefined
    const remote = findRemoteRevision(from) === undefined
    return local || remote ? { from, local, remote } : null
  }
}

/** The uuids of a branch and of its newest revision. */
type PrimaryBranch = { readonly branch: string; readonly head: string }

/** By document id. */
function readPrimaryBranches(connection: SqliteConnection, ownerType: DocumentKind) {
  const query = `
    SELECT ${ownerType}_id AS id, branch.uuid AS branch, head.uuid AS head
    FROM document_branches AS branch JOIN document_revisions AS head ON head.id = head_id
    WHERE is_primary AND ${ownerType}_id IS NOT NULL`
  const rows = connection.prepare<[], PrimaryBranch & { readonly id: number }>(query).all()
  return new Map<unknown, PrimaryBranch>(rows.map(row => [row.id, row]))
}

/** Tells of a branch that was primary in the ancestor whether another one is now. */
function createPutAsideLookup(connection: SqliteConnection) {
  const query = 'SELECT 1 FROM document_branches WHERE uuid = ? AND NOT is_primary'
  const find = connection.prepare<[string]>(query)
  return (uuid: string) => find.get(uuid) !== undefined
}

type GoneDocument = {
  readonly base: Row
  readonly kept: Row
  readonly keptBy: (typeof SIDES)[number]
}

/** One deleted it for good. What the other wrote in it, or took out of the trash, is not given up unasked. */
function compareGoneDocument(
  { base, kept, keptBy }: GoneDocument,
  edits: Edits,
  findings: Findings,
): void {
  const goneFrom = keptBy === 'local' ? 'remote' : 'local'
  findings[goneFrom].deleted.set(`${base.uuid}`, `${base.name}`)
  const isRestored = isInTrash(base) && !isInTrash(kept)
  if (isRestored) findings[keptBy].hasStructuredChanges = true
  if (isRestored || edits.local || edits.remote || edits.remoteHistory) {
    findings.deleteConflict = true
  } else if (goneFrom === 'remote') findings.remoteStructured = true
}

function compareKeptDocument(rows: ThreeWay<Row>, edits: Edits, comparison: Comparison): void {
  const { findings, metaColumns, ownerType } = comparison
  const { base, local, remote } = rows
  const wasInTrash = isInTrash(base)
  const isOnlyHereInTrash = isInTrash(local) && !isInTrash(remote)
  const isOnlyThereInTrash = isInTrash(remote) && !isInTrash(local)
  const trashed = {
    local: !wasInTrash && isOnlyHereInTrash,
    remote: !wasInTrash && isOnlyThereInTrash,
  }
  const restored = {
    local: wasInTrash && isOnlyThereInTrash,
    remote: wasInTrash && isOnlyHereInTrash,
  }
  const meta = mapThreeWay(rows, row => serializeRow(row, metaColumns))
  const hasMetaChanges = (side: 'local' | 'remote') =>
    meta.local !== meta.remote && meta[side] !== meta.base
  for (const side of SIDES) {
    if (trashed[side]) findings[side].deleted.set(`${base.uuid}`, `${base.name}`)
    if (restored[side] || hasMetaChanges(side)) findings[side].hasStructuredChanges = true
    if (local.position !== remote.position && rows[side].position !== base.position) {
      findings[side].hasMoves = true
    }
  }
  const isTrashedEdit = (trashed.local && edits.remote) || (trashed.remote && edits.local)
  const staysOutOfTrash = isTrashedEdit && !edits.areAlike
  // A concept's type may have gone with it, and it would show nowhere.
  if (staysOutOfTrash && ownerType === 'concept') {
    findings.deleteConflict = true
    return
  }

  const isRenamedThere = remote.name !== base.name && remote.name !== local.name
  const isRenamedHere = local.name !== base.name
  // When both edited the text, the merged title decides the name.
  const isRenameConflict = isRenamedThere && isRenamedHere && !(edits.local && edits.remote)
  const move = comparison.planMove(rows)
  if (restored.remote || isRenameConflict || move === 'conflict' || hasMetaChanges('remote')) {
    findings.remoteStructured = true
    return
  }

  const changes = {
    remoteContentChanged: edits.remote,
    remoteHistoryChanged: edits.remoteHistory,
    remoteSoftDeleteAt: trashed.remote && !staysOutOfTrash ? Number(remote.deleted_at) : null,
    staysOutOfTrash,
    remoteRename: isRenamedThere && !isRenamedHere ? String(remote.name) : null,
    remoteMove: move,
  }
  const { goneBack } = edits
  const isChangedThere = Object.values(changes).some(change => change !== null && change !== false)
  // The merge may bring the revision it went back from, and only its history can tell then.
  if (!isChangedThere && !(goneBack?.local && edits.local)) return
  findings.documents.push({ ...describePlan(ownerType, local, remote), ...changes, goneBack })
}

/** A document that both hold, and of which nothing has to be carried over yet. */
const describePlan = (ownerType: DocumentKind, local: Row, remote: Row): DocumentPlan => ({
  ownerType,
  uuid: String(local.uuid),
  localId: Number(local.id),
  remoteId: Number(remote.id),
  projectId: Number(local.project_id),
  remoteContentChanged: false,
  remoteHistoryChanged: false,
  goneBack: null,
  staysOutOfTrash: false,
  remoteSoftDeleteAt: null,
  remoteRename: null,
  remoteMove: null,
})

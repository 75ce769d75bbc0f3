import type { SqliteConnection } from '@main/db/open-database'
import type { SideFindings } from './findings'
import { createRevisionLookup, serializeRow } from './table-rows'

type Branch = {
  readonly uuid: string
  /** Its segment or concept, and how that is called. */
  readonly owner: string
  readonly document: string
  readonly name: string
  readonly is_primary: number
  readonly deleted_at: number | null
  readonly head: string | null
  readonly imported_from_device: string | null
}

type Branches = ReadonlyMap<string, Branch>

/** What a writer changes by creating, editing, renaming, deleting or promoting a branch. */
const BRANCH_STATE = [
  ...['name', 'is_primary', 'was_primary', 'deleted_at', 'word_count'],
  ...['owner', 'head', 'fork'],
]

/**
 * Finds what one side changed in history that a merge can't carry into the other. A merge imports
 * primary revisions and what earlier merges imported, and the computer it merged from then takes the
 * result whole. What both sides changed alike is there already.
 */
export function compareHistory(
  base: SqliteConnection,
  changed: SqliteConnection,
  other: SqliteConnection,
  changes: SideFindings,
): void {
  const before = readBranches(base)
  const after = readBranches(changed)
  const there = readBranches(other)
  const findInOther = createRevisionLookup(other)
  const isTextThere = ({ head }: Branch) => head !== null && findInOther(head) !== undefined
  const isCarried = (branch: Branch) => {
    const twin = there.get(branch.uuid)
    if (!twin || (!before.has(branch.uuid) && isTextThere(branch))) return true
    return branch.deleted_at !== null && branch.head === twin.head
  }
  const isChanged = (branch: Branch) => {
    const { uuid, is_primary } = branch
    const old = before.get(uuid)
    if (old ? old.is_primary && is_primary : is_primary) return false
    if (isFromMerge(branch) && isCarried(branch)) return false
    const state = describeBranch(branch)
    return state !== describeBranch(old) && state !== describeBranch(there.get(uuid))
  }
  // A merge leaves out the branch of a conflict where the text on it was written.
  const isRemoved = (old: Branch) =>
    !old.is_primary &&
    !isFromMerge(old) &&
    old.deleted_at === null &&
    !after.has(old.uuid) &&
    there.has(old.uuid)

  const written = [...after.values()].filter(isChanged)
  for (const { owner, document } of written)
    if (!changes.created.has(owner)) changes.edited.set(owner, document)
  const markedThere = new Set(readMilestones(other))
  changes.hasStructuredChanges ||=
    written.length > 0 ||
    [...before.values()].some(isRemoved) ||
    findNewMilestones(base, changed).some(uuid => !markedThere.has(uuid)) ||
    findNewMilestones(changed, base).some(uuid => markedThere.has(uuid))
}

/** A merge numbers and forks a branch anew when it copies one that an earlier merge made. */
const describeBranch = (branch: Branch | undefined) =>
  branch &&
  serializeRow(
    isFromMerge(branch)
      ? { ...branch, name: branch.name.replace(/( \d+)+$/, ''), fork: null }
      : branch,
    BRANCH_STATE,
  )

const isFromMerge = ({ imported_from_device }: Branch) => imported_from_device !== null

/** A branch's text is that of its head, so the text itself is not read. */
function readBranches(connection: SqliteConnection): Branches {
  const query = `
    SELECT branch.uuid, branch.name, is_primary, was_primary, branch.deleted_at, branch.word_count,
      imported_from_device, coalesce(segments.uuid, concepts.uuid) AS owner,
      coalesce(segments.name, concepts.name) AS document, head.uuid AS head, fork.uuid AS fork
    FROM document_branches AS branch
    LEFT JOIN segments ON segments.id = segment_id
    LEFT JOIN concepts ON concepts.id = concept_id
    LEFT JOIN document_revisions AS head ON head.id = head_id
    LEFT JOIN document_revisions AS fork ON fork.id = fork_id`
  const branches = connection.prepare<[], Branch>(query).all()
  return new Map(branches.map(branch => [branch.uuid, branch]))
}

const readMilestones = (connection: SqliteConnection) =>
  connection
    .prepare<[], string>('SELECT uuid FROM document_revisions WHERE milestone')
    .pluck()
    .all()

/** The revisions that are ordinary ones in one database, and marked in the other. */
const findNewMilestones = (ordinary: SqliteConnection, marked: SqliteConnection) =>
  ordinary
    .prepare<[string], string>(
      `SELECT uuid FROM document_revisions
      WHERE NOT milestone AND uuid IN (SELECT value FROM json_each(?))`,
    )
    .pluck()
    .all(JSON.stringify(readMilestones(marked)))

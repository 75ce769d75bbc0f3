import type { SqliteConnection } from '@main/db/open-database'
import { createRevisionLookup, serializeRow } from './table-rows'

type Branch = {
  readonly uuid: string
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
 * Whether one side changed history in a way that a merge can't carry into the other. A merge imports
 * primary revisions and what earlier merges imported, and the computer it merged from then takes the
 * result whole. What both sides changed alike is there already.
 */
export function hasUnmergedHistoryChanges(
  base: SqliteConnection,
  changed: SqliteConnection,
  other: SqliteConnection,
): boolean {
  const before = readBranches(base)
  const after = readBranches(changed)
  const there = readBranches(other)
  const stateIn = (branches: Branches, uuid: string) => {
    const branch = branches.get(uuid)
    return branch && serializeRow(branch, BRANCH_STATE)
  }
  const findInOther = createRevisionLookup(other)
  const isTextThere = ({ head }: Branch) => head !== null && findInOther(head) !== undefined
  const isChanged = (branch: Branch) => {
    const { uuid, is_primary } = branch
    const old = before.get(uuid)
    if (old ? old.is_primary && is_primary : is_primary) return false
    // A merge copies a branch that the other side lacks, and adds nothing to one that it has.
    if (isFromMerge(branch) && (!there.has(uuid) || (!old && isTextThere(branch)))) return false
    const state = stateIn(after, uuid)
    return state !== stateIn(before, uuid) && state !== stateIn(there, uuid)
  }
  // A merge leaves out the branch of a conflict where the text on it was written.
  const isRemoved = (old: Branch) =>
    !old.is_primary &&
    !isFromMerge(old) &&
    old.deleted_at === null &&
    !after.has(old.uuid) &&
    there.has(old.uuid)

  const markedThere = new Set(readMilestones(other))
  return (
    [...after.values()].some(isChanged) ||
    [...before.values()].some(isRemoved) ||
    findNewMilestones(base, changed).some(uuid => !markedThere.has(uuid)) ||
    findNewMilestones(changed, base).some(uuid => markedThere.has(uuid))
  )
}

const isFromMerge = ({ imported_from_device }: Branch) => imported_from_device !== null

/** A branch's text is that of its head, so the text itself is not read. */
function readBranches(connection: SqliteConnection): Branches {
  const query = `
    SELECT branch.uuid, branch.name, is_primary, was_primary, branch.deleted_at, branch.word_count,
      imported_from_device, coalesce(segments.uuid, concepts.uuid) AS owner, head.uuid AS head, fork.uuid AS fork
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

import type { SqliteConnection } from '@main/db/open-database'
import { createRevisionLookup, serializeRow } from './table-rows'

type Branch = {
  readonly uuid: string
  readonly is_primary: number
  readonly deleted_at: number | null
  readonly head: string | null
}

/** What a writer changes by creating, editing, renaming, deleting or promoting a branch. */
const BRANCH_STATE = [
  ...['name', 'is_primary', 'was_primary', 'deleted_at', 'word_count'],
  ...['owner', 'head', 'fork'],
]

/**
 * Whether one side changed history in a way that a merge can't carry into the other. A merge imports
 * primary revisions only, and the computer it merged from then takes the result whole.
 */
export function hasUnmergedHistoryChanges(
  base: SqliteConnection,
  changed: SqliteConnection,
  other: SqliteConnection,
): boolean {
  const before = readBranches(base)
  const after = readBranches(changed)
  const findInOther = createRevisionLookup(other)

  const isChanged = (branch: Branch) => {
    const old = before.get(branch.uuid)
    // A new branch whose head the other side holds is one that an earlier merge imported from there.
    if (!old) return !branch.is_primary && !(branch.head && findInOther(branch.head))
    if (old.is_primary && branch.is_primary) return false
    return serializeRow(old, BRANCH_STATE) !== serializeRow(branch, BRANCH_STATE)
  }
  const isRemoved = (old: Branch) =>
    !old.is_primary && old.deleted_at === null && !after.has(old.uuid)

  return (
    [...after.values()].some(isChanged) ||
    [...before.values()].some(isRemoved) ||
    hasMilestoneOnOrdinaryRevision(changed, base) ||
    hasMilestoneOnOrdinaryRevision(base, changed)
  )
}

/** A branch's text is that of its head, so the text itself is not read. */
function readBranches(connection: SqliteConnection): Map<string, Branch> {
  const query = `
    SELECT branch.uuid, branch.name, is_primary, was_primary, branch.deleted_at, branch.word_count,
      coalesce(segments.uuid, concepts.uuid) AS owner, head.uuid AS head, fork.uuid AS fork
    FROM document_branches AS branch
    LEFT JOIN segments ON segments.id = segment_id
    LEFT JOIN concepts ON concepts.id = concept_id
    LEFT JOIN document_revisions AS head ON head.id = head_id
    LEFT JOIN document_revisions AS fork ON fork.id = fork_id`
  const branches = connection.prepare<[], Branch>(query).all()
  return new Map(branches.map(branch => [branch.uuid, branch]))
}

function hasMilestoneOnOrdinaryRevision(marked: SqliteConnection, ordinary: SqliteConnection) {
  const milestones = marked
    .prepare('SELECT uuid FROM document_revisions WHERE milestone')
    .pluck()
    .all()
  const query = `
    SELECT 1 FROM document_revisions
    WHERE NOT milestone AND uuid IN (SELECT value FROM json_each(?))`
  return ordinary.prepare(query).get(JSON.stringify(milestones)) !== undefined
}

import { keepGroupsApart } from '@main/api/attribute/attribute-groups'
import { aliasRenamed, readAliasOwner } from '@main/api/concept/aliases'
import { restoreSpeakerLines } from '@main/api/dialogue/restore-speaker-lines'
import { conceptTree } from '@main/api/tree/concept-tree'
import { fileTree } from '@main/api/tree/file-tree'
import { moveOrphansToTop } from '@main/api/tree/sibling-tree'
import { getSqliteConnection, inTransaction, rehearse, type Transaction } from '@main/db/database'
import { addOffer, endOffer, takeOffer } from '@main/db/removal-offers'
import {
  followDeletedRows,
  joinRowChanges,
  type RowChange,
  recordRowChanges,
  takeBackRowChanges,
} from '@main/db/row-changes'
import { type Write, writeInSteps } from '@main/db/write-in-steps'
import type { RemovalOffer, Removed } from '@shared/removal/removal'
import { describeRemoval } from './describe-removal'
import { followUndoneRows } from './follow-undone-rows'
import { makeRoom } from './make-room'
import { assertMovedTextUntouched, restoreTexts, withoutHistory } from './restore-texts'

type Recorded<Result> = { readonly result: Result; readonly offer: RemovalOffer | null }

/**
 * Runs a removal and records all that goes, with the way back. There is no offer when nothing went that a
 * writer would miss. What `remove` does after an `await` is not recorded.
 */
export function removing<Result>(remove: () => Result): Recorded<Result> {
  const { result, ...recorded } = recording(remove)
  const removed = describeRemoval(recorded.changes)
  return { result, offer: removed && { ...removed, undoId: addOffer(recorded) } }
}

/**
 * The same for thousands of rows: other requests go through between the steps. Those before one that fails stay done,
 * and are offered back.
 */
export async function removingInSteps(steps: Iterable<Write>) {
  const recorded = { connection: getSqliteConnection(), changes: [] as readonly RowChange[] }
  // from the start, so that no clean-up takes the files of what may come back
  const undoId = addOffer(recorded)
  const done: (readonly RowChange[])[] = []
  const failure = await writeInSteps(steps, step => done.push(recording(step).changes)).then(
    () => undefined,
    (error: Error) => error.message,
  )
  recorded.changes = joinRowChanges(done)
  const removed = describeRemoval(recorded.changes)
  if (!removed) endOffer(undoId)
  return { offer: removed && { ...removed, undoId }, failure }
}

/** Runs a change that moves text into a new document, with the way back. */
export function movingText<Result extends object>(
  move: (transaction: Transaction) => Result,
): Result & { readonly undoId: number } {
  const { result, ...recorded } = recording(move)
  return { ...result, undoId: addOffer(recorded) }
}

function recording<Result>(work: (transaction: Transaction) => Result) {
  const connection = getSqliteConnection()
  const recorded = inTransaction(transaction =>
    recordRowChanges(connection, () => work(transaction)),
  )
  return { connection, ...recorded }
}

/** What a removal would take: it is run, and rolled back. */
export async function whatWouldGo(remove: () => unknown): Promise<Removed | null> {
  const { result, changes } = rehearse(() => recordRowChanges(getSqliteConnection(), remove))
  await result
  return describeRemoval(changes)
}

/** All or nothing. What was written since keeps its newer state. */
export function undoRemoval(undoId: number): void {
  const connection = getSqliteConnection()
  const changes = takeOffer(undoId, connection)
  inTransaction(transaction => {
    assertMovedTextUntouched(transaction, changes)
    takeBackRowChanges(connection, changes.flatMap(withoutHistory), makeRoom)
    restoreTexts(transaction, changes)
    for (const { table, rowId, before, after } of changes) {
      const isBack =
        table === 'concepts' && before?.deleted_at === null && after?.deleted_at !== null
      if (isBack)
        restoreSpeakerLines(transaction, { id: rowId, project_id: Number(before.project_id) })
      const named = table === 'concept_aliases' && readAliasOwner(transaction, rowId)
      if (named) aliasRenamed(transaction, named)
      if (table === 'attributes' && before) keepGroupsApart(transaction, rowId)
    }
    const projectIds = changes.flatMap(({ before }) => before?.project_id ?? [])
    for (const id of new Set(projectIds)) {
      for (const tree of [fileTree, conceptTree]) moveOrphansToTop(transaction, tree, Number(id))
    }
    followDeletedRows(connection, changes)
  })
  followUndoneRows(changes)
}

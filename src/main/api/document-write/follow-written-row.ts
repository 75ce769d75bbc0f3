/*
 * Works in two phases around the commit. Inside the transaction it compares the row as it was with
 * the row as written, and updates what is derived from it. It then returns a function instead of
 * the saved document; the caller has to run that after the commit to announce the change and get
 * the document.
 */
import { refreshDocumentDerivedData } from '@main/api/derived-data/refresh-derived-data'
import { removeFromSearch } from '@main/api/derived-data/search-entry'
import { followPassages } from '@main/api/note/follow-passages'
import { touchProjectInDatabase } from '@main/api/project-activity/touch-project'
import { recordWordCountActivity } from '@main/api/stats/word-count-activity'
import type { Transaction } from '@main/db/database'
import type { DocumentState } from '@main/document-history/append-revision'
import type { DocumentBranch } from '@main/document-history/branches'
import { documentCommitted } from '@main/document-history/document-committed'
import { type RecordedChange, recordPrimaryChange } from '@main/document-history/primary-history'
import type { SaveBase } from '@main/document-history/save-base'
import type { AfterCommit } from '@main/document-history/save-document-content'
import { revisionFieldsForSave, type SaveOrigin } from '@main/document-history/save-origin'
import type { StoredDocument } from '@main/document-history/stored-document'
import { deserializeDocument } from '@shared/content/repair-document'
import type { DocumentOwner } from '@shared/documents/document-owner'

export type WriteOptions = {
  readonly base?: SaveBase
  readonly origin?: SaveOrigin
  readonly primaryBranch?: DocumentBranch
}

/**
 * The date is here because a document can also be written while it is in the trash.
 */
type WrittenRow = DocumentState & {
  readonly project_id: number
  readonly deleted_at: Date | null
}

/**
 * The row is the state after the write and previous the one before it; passages, word counts and
 * renames are found by comparing the two.
 */
type RowChange<Row> = {
  readonly previous: DocumentState
  readonly row: Row
  readonly patch: { readonly word_count?: number | null }
  /** The new text, if the patch had one. */
  readonly stored?: StoredDocument
}

export type SavedDocument<Row> = Omit<Row, 'description'> &
  Partial<RecordedChange> & {
    /**
     * The parsed document, in place of the description as the row stores it.
     */
    readonly description: unknown
    /** What the planning views show of it. */
    readonly planning_excerpt?: string | null
    /** Whether views of links have to be read again. */
    readonly linksChanged: boolean
    /** Whether notes came or left with their passages. */
    readonly notesMoved: boolean
    readonly isPrimaryBranch: true
  }

/**
 * Brings everything up to date that depends on the row of a segment or concept: its history, its derived
 * data, its notes and its words of the day. For the transaction that has written the row.
 */
export function followWrittenRow<Row extends WrittenRow>(
  transaction: Transaction,
  owner: DocumentOwner,
  { previous, row, patch, stored }: RowChange<Row>,
  { origin, primaryBranch }: WriteOptions,
): AfterCommit<SavedDocument<Row>> {
  const { project_id: projectId, name, description } = row
  const revision = { ...revisionFieldsForSave(origin), primaryBranch }
  // A patch with only a name, say, adds nothing to the history. A word count of null still counts
  // as given; only undefined means that the patch had none.
  const isTextSave = stored !== undefined || patch.word_count !== undefined
  // When this is false, spreading it into the result below adds no fields, which is why they are
  // partial in SavedDocument.
  const recorded = isTextSave && recordPrimaryChange(transaction, owner, previous, row, revision)
  const derived = refreshDocumentDerivedData(transaction, owner, row, stored?.document)
  const before = previous.description
  const notesMoved = followPassages(transaction, projectId, owner, before, description)
  // Has to follow the refresh of the derived data: an entry which that step put into the index
  // would otherwise stay there.
  if (row.deleted_at) removeFromSearch(transaction, owner.type, [owner.id])
  // A save with an origin doesn't count towards the words of the day. A missing count is taken as
  // 0, so going from null to 120 is recorded as 0 and 120.
  const activity = origin
    ? null
    : recordWordCountActivity(transaction, {
        projectId,
        entityType: owner.type,
        entityId: owner.id,
        titleSnapshot: name,
        previousWordCount: previous.word_count ?? 0,
        newWordCount: row.word_count ?? 0,
      })
  touchProjectInDatabase(projectId, transaction)

  // Later fields replace earlier ones, so description has to come after the spread row. The
  // document already at hand is used if the patch had a text; otherwise the stored one is parsed.
  const saved = {
    ...row,
    ...derived.planningProjection,
    ...recorded,
    description: stored?.document ?? deserializeDocument(description),
    linksChanged: derived.linksChanged,
    notesMoved,
    isPrimaryBranch: true as const,
  }
  // If the transaction is rolled back, this is not to be called, and nothing is announced. If
  // documentCommitted rejects, the caller gets the error and not the document, though the row is
  // already stored.
  return async () => {
    await documentCommitted({ owner, activity, isRenamed: name !== previous.name })
    return saved
  }
}

/*
 * Reports changes of a description to the word count activity, as the number of words before and
 * after. Callers write the row first and pass it in with the description it had before, or null
 * when it is new, and do so in the transaction that changed it.
 */
import { recordWordCountActivity } from '@main/api/stats/word-count-activity'
import type { Transaction } from '@main/db/database'
import { countWords } from '@shared/content/word-count'
import type { ManuscriptEntryRow, ManuscriptRow } from '@shared/manuscript/records'

/** Words in the description of a manuscript or an entry count as written. */
export function recordManuscriptActivity(
  transaction: Transaction,
  manuscript: ManuscriptRow,
  previousDescription: string | null,
): void {
  recordWordCountActivity(transaction, {
    projectId: manuscript.project_id,
    entityType: 'manuscript',
    entityId: manuscript.id,
    titleSnapshot: manuscript.name,
    ...wordChange(previousDescription, manuscript.description),
  })
}

/**
 * The project id is passed separately because callers take it from the manuscript, which is
 * recorded as the parent of the entry.
 */
export function recordEntryActivity(
  transaction: Transaction,
  projectId: number,
  entry: ManuscriptEntryRow,
  previousDescription: string | null,
): void {
  recordWordCountActivity(transaction, {
    projectId,
    entityType: 'manuscript_entry',
    entityId: entry.id,
    parentEntityType: 'manuscript',
    parentEntityId: entry.manuscript_id,
    titleSnapshot: entry.title,
    ...wordChange(previousDescription, entry.description),
  })
}

/**
 * Replacing three words with five gives 3 and 5; both totals are passed, not the difference. The
 * const assertion keeps sourceField a literal type instead of a plain string.
 */
const wordChange = (before: string | null, after: string | null) =>
  ({
    sourceField: 'description',
    previousWordCount: countWords(before),
    newWordCount: countWords(after),
  }) as const

import { announceWordCountActivity, type WordCountEvent } from '@main/api/stats/word-count-activity'
import { runPostCommitSideEffects } from '@main/utils/post-commit'
import type { DocumentOwner } from '@shared/documents/document-owner'

export type CommittedDocument = {
  readonly owner: DocumentOwner
  readonly activity: WordCountEvent | null
}

/**
 * Everything outside the database that follows a document's new text: called once after each commit
 * that changed one. What keeps copies of documents elsewhere hears of them here.
 */
export function documentCommitted({ owner, activity }: CommittedDocument): Promise<void> {
  return runPostCommitSideEffects(`Saved ${owner.type} ${owner.id}`, [
    () => announceWordCountActivity(activity),
  ])
}

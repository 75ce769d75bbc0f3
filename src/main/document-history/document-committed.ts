import { refreshMentionsSoon } from '@main/api/derived-data/refresh-mentions'
import {
  announceWordCountActivity,
  type RecordedActivity,
} from '@main/api/stats/word-count-activity'
import { queueReadableBackupDocument } from '@main/readable-backup/queue-documents'
import { runPostCommitSideEffects } from '@main/utils/post-commit'
import type { DocumentOwner } from '@shared/documents/document-owner'

export type CommittedDocument = {
  readonly owner: DocumentOwner
  readonly activity: RecordedActivity | null
  readonly isRenamed?: boolean
  /** The text went to a branch that the project does not see. */
  readonly isAlternateBranch?: boolean
}

/**
 * Everything outside the database that follows a document's new text: called once after each commit
 * that changed one. What keeps copies of documents elsewhere hears of them here.
 */
export function documentCommitted(committed: CommittedDocument): Promise<void> {
  const { owner, activity, isRenamed, isAlternateBranch } = committed
  return runPostCommitSideEffects(`Saved ${owner.type} ${owner.id}`, [
    () => announceWordCountActivity(activity),
    () => isRenamed && refreshMentionsSoon(),
    () => isAlternateBranch || queueReadableBackupDocument(owner, { isRenamed }),
  ])
}

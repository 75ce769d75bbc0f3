/*
 * Turns the merge dialog's result into a stored revision by handing it to `restoreContent`, and
 * lets the boolean that comes back decide what follows: the sync conflict is dismissed, or the
 * document's data is refreshed.
 */
import type { MergeAction } from '@pages/features/history/merge/branch-merge-dialog'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { dismissSyncConflict } from '@pages/foundation/data/sync/sync-actions'
import { translate } from '@pages/foundation/texts/translate'
import type { DocumentOwner } from '@shared/documents/document-owner'
import { useQueryClient } from '@tanstack/react-query'
import type { RestoreContent } from '../saves/use-restore-document-content'

/** Saves a merged text as a new revision of the open branch, with the source's head as its second parent. */
export function useMergeBranch(owner: DocumentOwner, restoreContent: RestoreContent): MergeAction {
  const client = useQueryClient()
  return async (merged, { source, target }, takenCount) => {
    // Both head ids come from the branches that the dialog passes in, not from a new read, so they
    // name the states that the merged text was made from.
    const isMerged = await restoreContent(merged, {
      origin: { mergedHeadId: source.headId },
      expectedHeadId: target.headId,
      successMessage: translate(
        `documentBranches.merge.${takenCount > 0 ? 'merged' : 'nothingTaken'}`,
        { name: source.name, target: target.name },
      ),
    })
    // The conflict is known by the source's branch, not the target's. It goes only once the merged
    // text is stored, so that a refused merge leaves it open.
    if (isMerged) dismissSyncConflict(source.branchId)
    else await refreshAfter(client, 'mergeRefused', owner)
    return isMerged
  }
}

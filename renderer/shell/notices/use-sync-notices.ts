/*
 * Turns the pull part of the sync status into warnings: passages changed on both computers, a
 * chosen version waiting to be loaded, and files that were ignored. The hooks select their own
 * piece of the shared status and return nothing while it is absent. Conflicts give one notice
 * apiece, the other two hooks at most one. Actions lead out of the list, to a comparison of
 * branches or to loading the prepared changes.
 */
import { pendingBranchComparisonAtom } from '@pages/features/history/merge/pending-comparison'
import { describeChosenVersion } from '@pages/features/sync/connectivity-texts'
import {
  dismissSyncConflict,
  useLoadPreparedChanges,
} from '@pages/foundation/data/sync/sync-actions'
import { useSyncStatus } from '@pages/foundation/data/sync/sync-status'
import { formatNameList } from '@pages/foundation/format/lists'
import { useTranslation } from '@pages/foundation/texts/translate'
import type { SyncConflict } from '@shared/sync/sync-status'
import { useSetAtom } from 'jotai'
import type { WorkspaceNotice } from './notice'
import { useOpenDocument } from './use-open-document'

/** Documents in which both computers changed the same passage. */
export function useSyncConflictNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const conflicts = useSyncStatus(status => status.pull.conflicts) ?? []
  const thisComputer = useSyncStatus(status => status.device)
  const openDocument = useOpenDocument()
  const askForComparison = useSetAtom(pendingBranchComparisonAtom)

  const compare = ({ projectId, ownerType, ownerId, branchId }: SyncConflict) => {
    // The request is stored before navigation starts, so it is already there when the document's
    // page opens. The conflicting branch travels only in this request; the document itself is
    // opened without a branchId.
    askForComparison({ ownerType, ownerId, sourceBranchId: branchId })
    void openDocument({ projectId, type: ownerType, id: ownerId })
  }

  return conflicts.map(conflict => {
    const { branchId, branchName: branch, title, device } = conflict
    const name = title.trim() || t('common.shared.untitled')
    // The branch holds the text of the computer that did not merge, which may be this one.
    const suffix = device === thisComputer ? 'Here' : ''
    return {
      id: `sync-conflict:${branchId}`,
      tone: 'warning',
      title: t(`notices.syncConflict.title${suffix}`, { name, device }),
      description: t(`notices.syncConflict.description${suffix}`, { device, branch }),
      actions: [{ label: t('notices.syncConflict.compare'), onSelect: () => compare(conflict) }],
      dismissible: true,
      // The branch is handed to the sync side as well, so the dismissal is not merely a hidden
      // notice.
      onDismiss: () => dismissSyncConflict(branchId),
    }
  })
}

/** Stays until the writer loads it: their own version is put aside then. */
export function useChosenVersionNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  const waiting = useSyncStatus(status => status.pull.waiting)
  const { load } = useLoadPreparedChanges()
  // A version can be waiting without having been chosen, and that case is not announced here.
  if (!waiting?.chosen) return []
  const { title, detail } = describeChosenVersion(t, waiting.chosen)
  return [
    {
      id: `sync-chosen:${waiting.snapshotId}`,
      tone: 'warning',
      title,
      description: detail,
      actions: [{ label: t('footer.sync.action.load'), onSelect: load }],
      dismissible: false,
    },
  ]
}

/**
 * Further names are only counted, which keeps the description short.
 */
const MAX_NAMED_FILES = 3

export function useSyncIgnoredNotices(): readonly WorkspaceNotice[] {
  const { t } = useTranslation()
  // toSorted copies the list, whereas sort would reorder the array inside the shared status. The
  // fixed order also keeps the id below the same when the same files arrive in another order; a
  // changed set of files gives a new id and shows again after a dismissal.
  const names = useSyncStatus(status => status.pull.ignored)?.toSorted() ?? []
  if (names.length === 0) return []
  const count = names.length
  const files = formatNameList(names.slice(0, MAX_NAMED_FILES))
  // With 5 files, three are named and more is 2. With 3 files it is 0 and with 2 it is -1, and
  // both take the text that names them all.
  const more = count - MAX_NAMED_FILES
  const description = more > 0 ? 'description' : 'descriptionAllNamed'
  return [
    {
      id: `sync-ignored:${names.join('\n')}`,
      tone: 'warning',
      title: t('notices.syncIgnored.title', { count }),
      description: t(`notices.syncIgnored.${description}`, { count, files, more }),
      actions: [],
      dismissible: true,
    },
  ]
}

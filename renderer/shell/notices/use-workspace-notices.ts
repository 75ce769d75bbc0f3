/*
 * Gathers the notices of all the hooks into one list, hides the dismissed ones and puts errors in
 * front. Dismissals are shared through an atom, so the places that show the list agree. An id is
 * remembered only as long as its notice is still being raised.
 */
import { atom, useAtom } from 'jotai'
import { useEffect } from 'react'
import type { WorkspaceNotice } from './notice'
import { useBackupCopyNotices, useStartupNotices } from './use-backup-notices'
import { useCloudFolderNotices } from './use-cloud-folder-notices'
import { useFailedSaveNotices } from './use-failed-save-notices'
import { useRecoveryNotices } from './use-recovery-notices'
import {
  useLeftCopiesNotices,
  useOffComputerBackupNotices,
  useReadableBackupNotices,
} from './use-safekeeping-notices'
import {
  useChosenVersionNotices,
  useSyncConflictNotices,
  useSyncIgnoredNotices,
} from './use-sync-notices'

/**
 * Held in memory only, so a restart brings back whatever still applies.
 */
const dismissedIdsAtom = atom<ReadonlySet<string>>(new Set<string>())

/** Everything that needs the writer, errors first. */
export function useWorkspaceNotices() {
  const [dismissedIds, setDismissedIds] = useAtom(dismissedIdsAtom)
  const all: readonly WorkspaceNotice[] = [
    ...useFailedSaveNotices(),
    ...useStartupNotices(),
    ...useRecoveryNotices(),
    ...useCloudFolderNotices(),
    ...useBackupCopyNotices(),
    ...useChosenVersionNotices(),
    ...useSyncConflictNotices(),
    ...useSyncIgnoredNotices(),
    ...useLeftCopiesNotices(),
    ...useReadableBackupNotices(),
    ...useOffComputerBackupNotices(),
  ]
  // a failure that comes back once it had gone is news
  useEffect(() => {
    // The effect runs after every render, so it writes only when an id has dropped out. An
    // unconditional new Set would cause another render each time, without end.
    const standing = [...dismissedIds].filter(id => all.some(notice => notice.id === id))
    if (standing.length < dismissedIds.size) setDismissedIds(new Set(standing))
  })
  const shown = all.filter(({ id }) => !dismissedIds.has(id))
  const isError = ({ tone }: WorkspaceNotice) => tone === 'error'
  const dismiss = (id: string) => {
    // Hides the notice at once, then runs its own onDismiss if it has one.
    setDismissedIds(new Set([...dismissedIds, id]))
    all.find(notice => notice.id === id)?.onDismiss?.()
  }
  return {
    notices: [...shown.filter(isError), ...shown.filter(notice => !isError(notice))],
    dismiss,
  }
}

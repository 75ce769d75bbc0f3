import type { WorkspaceCopyChoice } from '@shared/sync/sync-status'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { whenEditorSavesFlushed } from '../../saves/wait-for-saves'
import { refreshAfter } from '../changes/refresh-after'
import { syncKeys } from './sync-keys'
import { storeSyncStatus } from './sync-status'

export const useSyncSetupCheck = () =>
  useQuery({ queryKey: syncKeys.syncSetupCheck(), queryFn: () => window.api.getSyncSetupCheck() })

export function useSetSyncEnabled() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: (enabled: boolean) => window.api.setSyncEnabled(enabled),
    onSuccess: result => result.status === 'saved' && storeSyncStatus(client, result.sync),
  })
}

/** Opens the folder picker when no sync folder is chosen yet. */
export function useTurnOnSync() {
  const client = useQueryClient()
  return useMutation({
    mutationFn: () => window.api.turnOnSync(),
    onSuccess: result => result.status === 'saved' && storeSyncStatus(client, result.sync),
    onSettled: () => void refreshAfter(client, 'syncFolderChosen'),
  })
}

/* What changes next arrives with the status from the main process. */

export const useRemoveSyncDevice = () =>
  useMutation({ mutationFn: (name: string) => window.api.removeSyncDevice(name) })

export const useChooseSyncWorkspace = () =>
  useMutation({ mutationFn: (uuid: string) => window.api.chooseSyncWorkspace(uuid) })

/** The program starts again with it. */
export const useOpenSharedWorkspace = () =>
  useMutation({
    mutationFn: (uuid: string) =>
      whenEditorSavesFlushed(() => window.api.openSharedWorkspace(uuid)),
  })

export const useResolveSyncWorkspaceCopy = () =>
  useMutation({
    mutationFn: (choice: WorkspaceCopyChoice) => window.api.resolveSyncWorkspaceCopy(choice),
  })

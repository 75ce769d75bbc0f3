import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useAtom } from 'jotai'
import { storedAtom } from '../../preferences/stored-atom'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { backupKeys } from './backup-keys'

/** Drives come and go, and backups fail, while the program stays open: the main process is asked again. */
export const BACKUP_CHECK_MS = 60_000

/** The copy folder is the sync folder too. */
export type BackupCopySettings = Awaited<ReturnType<WindowApi['getLocalBackupCopySettings']>>

export const useBackupCopySettings = () =>
  useQuery({
    queryKey: backupKeys.backupCopies(),
    queryFn: () => window.api.getLocalBackupCopySettings(),
    refetchInterval: BACKUP_CHECK_MS,
  })

/** Refetches after a failure too, which may have turned copies off again. */
function useCopyChange<Answer, Request = void>(send: (request: Request) => Promise<Answer>) {
  const client = useQueryClient()
  return useMutation({ mutationFn: send, onSettled: () => refreshAfter(client, 'backupsChanged') })
}

export const useCopyBackupsNow = () => useCopyChange(() => window.api.syncLocalBackupCopies())

export const useChooseSyncFolder = () =>
  useCopyChange(() => window.api.chooseLocalBackupCopyFolder())

export const useResetBackupCopyFolder = () =>
  useCopyChange(() => window.api.resetLocalBackupCopyFolder())

export const useSetBackupCopyEnabled = () =>
  useCopyChange((enabled: boolean) => window.api.setLocalBackupCopyEnabled(enabled))

export const useShowBackupCopyFolder = () =>
  useMutation({ mutationFn: () => window.api.showLocalBackupCopyFolder() })

const carriedFoldersAtom = storedAtom<readonly string[]>('foldersCarriedAnotherWay', [])

/** Whether the writer has said that the folder is copied to other places although no known cloud client does it. */
export function useCarriedAnotherWay(folder: string | null | undefined) {
  const [folders, setFolders] = useAtom(carriedFoldersAtom)
  return {
    isCarried: !!folder && folders.includes(folder),
    markCarried: () => void (folder && setFolders([...folders, folder])),
  }
}

import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { whenEditorSavesFlushed, withEditorSavesHeld } from '../../saves/wait-for-saves'
import { refreshAfter } from '../changes/refresh-after'
import type { WindowApi } from '../window-api'
import { backupKeys } from './backup-keys'

export type BackupRecord = Awaited<ReturnType<WindowApi['listBackups']>>[number]

export const useBackups = () =>
  useQuery({
    queryKey: backupKeys.backups(),
    queryFn: () => window.api.listBackups(),
    retry: false,
  })

export const useBackupStats = () =>
  useQuery({
    queryKey: backupKeys.backupStats(),
    queryFn: () => window.api.getBackupStats(),
    retry: false,
  })

/** A change of the backups also changes their figures. */
function useBackupChange<Request, Answer>(send: (request: Request) => Promise<Answer>) {
  const client = useQueryClient()
  return useMutation({
    mutationFn: send,
    onSuccess: () => refreshAfter(client, 'backupsChanged'),
  })
}

export const useCreateBackup = () =>
  useBackupChange((description: string) => window.api.createBackup(description))

export const useDeleteBackup = () => useBackupChange((id: string) => window.api.deleteBackup(id))

/** The restore has not begun: some text could not be stored first, and would have been lost. */
export class EditorSavesPendingError extends Error {
  override readonly name = 'EditorSavesPendingError'

  constructor() {
    super('Editor saves did not finish before the restore')
  }
}

/** The backup is in place, but the program is still the one that had the old database open. */
export class RestartFailedError extends Error {
  override readonly name = 'RestartFailedError'
}

/** Puts a backup in place of the database, and starts the program again. */
async function restoreBackup(id: string) {
  const restart = () =>
    window.api.restartApp().catch(cause => {
      throw new RestartFailedError('The restart after a restore failed', { cause })
    })
  const answer = await whenEditorSavesFlushed(() =>
    withEditorSavesHeld(
      () => window.api.restoreBackup(id),
      ({ success }) => success,
      restart,
    ),
  )
  if (answer === 'editor-saves-pending') throw new EditorSavesPendingError()
  return answer
}

/** Null unless the workspace's database is missing. */
export const useLostWorkspace = () =>
  useQuery({ queryKey: backupKeys.lostWorkspace(), queryFn: () => window.api.findLostWorkspace() })

/** Null unless the settings are lost, and a workspace or its copies are still on this computer. */
export const useFormerWorkspace = () =>
  useQuery({
    queryKey: backupKeys.formerWorkspace(),
    queryFn: () => window.api.findFormerWorkspace(),
  })

export const useRestoreBackup = () => useMutation({ mutationFn: restoreBackup })

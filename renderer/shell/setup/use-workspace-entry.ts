import type { WindowApi } from '@pages/foundation/data/window-api'
import { useTranslation } from '@pages/foundation/texts/translate'
import { messageOf } from '@shared/utils/message-of'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import type { FolderQuestion } from './folder-path-dialog'

/** Falls back to our own dialog: some Linux desktops have none for choosing folders. */
function useFolderPicker() {
  const [question, setQuestion] = useState<FolderQuestion | null>(null)
  const askForPath = (reason: string) =>
    new Promise<string | null>(resolve => {
      const answer = (path: string | null) => {
        setQuestion(null)
        resolve(path)
      }
      setQuestion({ reason, answer })
    })
  const pickFolder = async () => {
    try {
      const { canceled, filePaths } = await window.api.openSetupDialog()
      return canceled ? null : (filePaths[0] ?? null)
    } catch (error) {
      return askForPath(messageOf(error))
    }
  }
  return { question, pickFolder }
}

type Restored = Awaited<ReturnType<WindowApi['restoreFromExistingFolder']>>
export type BackupOffer = Extract<Restored, { readonly backups: unknown }>
export type OfferedBackup = BackupOffer['backups'][number]
export type WorkspaceOffer = Extract<Restored, { readonly workspaces: unknown }>

export type WorkspaceEntry = ReturnType<typeof useWorkspaceEntry>

/** The writer's answers so far, and the two ways to open a workspace. */
export function useWorkspaceEntry() {
  const { t } = useTranslation()
  const [workspaceName, setWorkspaceName] = useState('')
  const [authorName, setAuthorName] = useState('')
  const [folderPath, setFolderPath] = useState('')
  const [offer, setOffer] = useState<BackupOffer | WorkspaceOffer | null>(null)
  const [backup, setBackup] = useState<OfferedBackup | null>(null)
  const { question, pickFolder } = useFolderPicker()

  const chooseFolder = useMutation({
    mutationFn: pickFolder,
    onSuccess: folder => folder && setFolderPath(folder),
  })
  const create = useMutation({
    mutationFn: () => window.api.completeSetup(folderPath, workspaceName, authorName, backup?.path),
    onError: error => console.error('Failed to create the workspace:', error),
  })
  const restore = useMutation({
    mutationFn: async (known: string | undefined) => {
      const folder = known ?? (await pickFolder())
      return folder ? window.api.restoreFromExistingFolder(folder) : null
    },
    onSuccess: found => found && !('projectName' in found) && setOffer(found),
    onError: error => console.error('Failed to restore:', error),
  })
  const restoreInPlace = useMutation({
    mutationFn: ({ path }: OfferedBackup) => window.api.restoreDamagedWorkspace(path),
    onError: error => console.error('Failed to restore a backup:', error),
  })

  // When this succeeds, the main process replaces this window by the main one.
  const hasOpened = restore.data && 'projectName' in restore.data
  const isLeaving = create.isSuccess || restoreInPlace.isSuccess || Boolean(hasOpened)

  return {
    workspaceName,
    setWorkspaceName,
    authorName,
    setAuthorName,
    folderPath,
    folderQuestion: question,
    chooseFolder: () => chooseFolder.mutate(),
    create: () => create.mutate(),
    /** The writer is asked for the folder unless it is known. */
    restore: (folder?: string) => restore.mutate(folder),
    /** What lies where the writer looked for a workspace: several, or backups alone. */
    offer,
    /** What the new workspace begins as; null for an empty one. */
    backup,
    restoreInPlace: restoreInPlace.mutate,
    beginWith(chosen: OfferedBackup) {
      setBackup(chosen)
      setWorkspaceName(chosen.workspaceName)
    },
    refuseOffer() {
      setOffer(null)
      setBackup(null)
    },
    isCreating: create.isPending || create.isSuccess,
    isBusy:
      [create, restore, restoreInPlace, chooseFolder].some(({ isPending }) => isPending) ||
      isLeaving,
    createError: create.error?.message ?? null,
    restoreError: restore.error && (restore.error.message || t('setup.errors.restoreFailed')),
    restoreInPlaceError: restoreInPlace.error?.message ?? null,
    forgetErrors() {
      if (create.isError) create.reset()
      if (restore.isError) restore.reset()
      if (restoreInPlace.isError) restoreInPlace.reset()
    },
  }
}

import { useTranslation } from '@pages/foundation/texts/translate'
import { messageOf } from '@shared/utils/message-of'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import type { FolderQuestion } from './folder-path-dialog'

/** Falls back to a question of our own: not every Linux desktop brings a dialog for folders. */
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

export type WorkspaceEntry = ReturnType<typeof useWorkspaceEntry>

/** What the writer has told us so far, and the two ways into a workspace. */
export function useWorkspaceEntry() {
  const { t } = useTranslation()
  const [workspaceName, setWorkspaceName] = useState('')
  const [authorName, setAuthorName] = useState('')
  const [folderPath, setFolderPath] = useState('')
  const { question, pickFolder } = useFolderPicker()

  const chooseFolder = useMutation({
    mutationFn: pickFolder,
    onSuccess: folder => folder && setFolderPath(folder),
  })
  const create = useMutation({
    mutationFn: () => window.api.completeSetup(folderPath, workspaceName, authorName),
    onError: error => console.error('Failed to create the workspace:', error),
  })
  const restore = useMutation({
    mutationFn: async () => {
      const folder = await pickFolder()
      return folder ? window.api.restoreFromExistingFolder(folder) : null
    },
    onSuccess: found => {
      if (!found) return
      setFolderPath(found.projectPath)
      setWorkspaceName(found.projectName)
      if (found.username) setAuthorName(found.username)
    },
    onError: error => console.error('Failed to restore:', error),
  })

  // Once the main process has said yes, it puts the main window in place of this one.
  const isLeaving = create.isSuccess || Boolean(restore.data)

  return {
    workspaceName,
    setWorkspaceName,
    authorName,
    setAuthorName,
    folderPath,
    folderQuestion: question,
    chooseFolder: () => chooseFolder.mutate(),
    create: () => create.mutate(),
    restore: () => restore.mutate(),
    isCreating: create.isPending || create.isSuccess,
    isBusy: create.isPending || restore.isPending || chooseFolder.isPending || isLeaving,
    createError: create.error?.message ?? null,
    restoreError: restore.error && (restore.error.message || t('setup.errors.restoreFailed')),
    forgetErrors() {
      if (create.isError) create.reset()
      if (restore.isError) restore.reset()
    },
  }
}

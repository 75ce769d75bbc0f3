import { useTranslation } from '@pages/foundation/texts/translate'
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'

async function pickSetupFolder(): Promise<string | null> {
  const { canceled, filePaths } = await window.api.openSetupDialog()
  return canceled ? null : (filePaths[0] ?? null)
}

export type WorkspaceEntry = ReturnType<typeof useWorkspaceEntry>

/** What the writer has told us so far, and the two ways into a workspace. */
export function useWorkspaceEntry() {
  const { t } = useTranslation()
  const [workspaceName, setWorkspaceName] = useState('')
  const [authorName, setAuthorName] = useState('')
  const [folderPath, setFolderPath] = useState('')

  const chooseFolder = useMutation({
    mutationFn: pickSetupFolder,
    onSuccess: folder => folder && setFolderPath(folder),
    onError: error => console.error('Failed to open the folder picker:', error),
  })
  const create = useMutation({
    mutationFn: () => window.api.completeSetup(folderPath, workspaceName, authorName),
    onError: error => console.error('Failed to create the workspace:', error),
  })
  const restore = useMutation({
    mutationFn: async () => {
      const folder = await pickSetupFolder()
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
    chooseFolder: () => chooseFolder.mutate(),
    create: () => create.mutate(),
    restore: () => restore.mutate(),
    isCreating: create.isPending || create.isSuccess,
    isBusy: create.isPending || restore.isPending || chooseFolder.isPending || isLeaving,
    folderError: chooseFolder.isError ? t('setup.errors.folderDialogFailed') : null,
    createError: create.error?.message ?? null,
    restoreError: restore.error && (restore.error.message || t('setup.errors.restoreFailed')),
    forgetErrors() {
      if (chooseFolder.isError) chooseFolder.reset()
      if (create.isError) create.reset()
      if (restore.isError) restore.reset()
    },
  }
}

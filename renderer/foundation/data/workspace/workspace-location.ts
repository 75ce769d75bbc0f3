/*
 * Moves, renames or switches the workspace, and restarts the program when the database lies
 * elsewhere afterwards. Each of these requests goes through withRestart, which has the editors'
 * text stored, holds further saves during the request, and lets needsRestart judge the result.
 * Choosing a destination only asks for a folder.
 */
import { useMutation } from '@tanstack/react-query'
import { unsavedTextMessage } from '../../saves/unsaved-text-message'
import { whenEditorSavesFlushed, withEditorSavesHeld } from '../../saves/wait-for-saves'
import { translate } from '../../texts/translate'
import { RestartFailedError } from '../backups/backups'

/**
 * The separate error class lets callers tell a failed restart, which comes after the change is
 * made, from a failed change.
 */
export const restartApp = () =>
  window.api.restartApp().catch(cause => {
    throw new RestartFailedError(translate('workspaceLocation.errors.restart'), { cause })
  })

/** Runs a request that takes the database elsewhere, with all text stored, and restarts if it did. */
async function withRestart<Result>(
  request: () => Promise<Result>,
  needsRestart: (result: Result) => boolean = () => true,
): Promise<Result> {
  const result = await whenEditorSavesFlushed(() =>
    withEditorSavesHeld(request, needsRestart, restartApp),
  )
  // This string in place of a result means that text is still unsaved; thrown as an error, it
  // makes the mutation fail.
  if (result === 'editor-saves-pending') throw new Error(unsavedTextMessage())
  return result
}

/** Resolves to null when the writer cancels. */
export const useChooseDestination = () =>
  useMutation({
    mutationFn: async () => {
      const { canceled, filePaths } = await window.api.openWorkspaceRelocationDialog()
      // A confirmed dialog without a path counts as cancelled.
      return canceled ? null : (filePaths[0] ?? null)
    },
  })

export const useRelocateWorkspace = () =>
  useMutation({
    mutationFn: (parent: string) => withRestart(() => window.api.relocateWorkspace(parent)),
  })

export const useRenameWorkspace = () =>
  useMutation({ mutationFn: (name: string) => withRestart(() => window.api.renameWorkspace(name)) })

export const useSwitchWorkspace = () =>
  useMutation({
    // Choosing the folder already in use gives equal paths, and so no restart.
    mutationFn: (folder: string) =>
      withRestart(
        () => window.api.updateWorkspaceLocation(folder),
        ({ oldPath, newPath }) => oldPath !== newPath,
      ),
  })

export const useMoveWorkspaceAndTurnOnSync = () =>
  useMutation({
    // Any status but 'moved' comes back as an ordinary result, without a restart.
    mutationFn: (parent: string) =>
      withRestart(
        () => window.api.moveWorkspaceAndTurnOnSync(parent),
        ({ status }) => status === 'moved',
      ),
  })

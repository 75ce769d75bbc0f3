/*
 * Creates a folder in a project and adds it to the cached file list at once, before a refresh
 * brings the stored state.
 */
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { changeProjectFiles } from '@pages/foundation/data/files/project-files'
import { useMutation, useQueryClient } from '@tanstack/react-query'

type NewFolder = {
  readonly parentId?: number | null
  readonly folderType?: 'segment' | 'concept'
}

export function useCreateFolder(projectId: number | null | undefined) {
  const client = useQueryClient()
  return useMutation({
    mutationKey: ['createFolder'],
    mutationFn: async ({ parentId, folderType }: NewFolder) => {
      if (!projectId) throw new Error('No active project selected')
      return window.api.createFolder(projectId, parentId, folderType)
    },
    onSuccess: folder => {
      // A folder already in the list leaves `files` as it is, so it cannot appear twice.
      changeProjectFiles(client, folder.project_id, files =>
        files.folders.some(({ id }) => id === folder.id)
          ? files
          : { ...files, folders: [...files.folders, { ...folder, labels: [] }] },
      )
      // Not awaited, so the mutation ends without waiting for the refresh.
      void refreshAfter(client, 'folderCreated')
    },
  })
}

/*
 * Deletes a folder in a fixed order. The paths of all pages that go with it are collected from the
 * cached file list, the pages among them that are open are left, and the deletion runs once the
 * saves of the documents concerned have settled.
 */
import { withSavesSettled } from '@pages/features/documents/saves/document-saves'
import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { fileKeys } from '@pages/foundation/data/files/file-keys'
import type { ProjectFiles } from '@pages/foundation/data/files/project-files'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useLeavePage } from '@pages/workspace/use-leave-page'
import { entityPath } from '@shared/content/entity-path'
import { collectSubtreeIds } from '@shared/tree/subtree'
import { useMutation, useQueryClient } from '@tanstack/react-query'

/** Moves a folder to the trash, with all that lies in it. */
export function useDeleteFolder() {
  const client = useQueryClient()
  const leave = useLeavePage()
  const projectId = useOpenProjectId()
  return useMutation({
    mutationKey: ['delete-folder'],
    mutationFn: async (id: number) => {
      const files = client.getQueryData<ProjectFiles>(fileKeys.projectFiles(projectId))
      // Collected first, while the cached list still holds the folder and its contents.
      const paths = pathsInFolder(files, id)
      await leave(path => paths.has(path))
      await withSavesSettled(
        () => window.api.deleteFolder(id),
        owner => paths.has(entityPath(owner.type, owner.id)),
      )
    },
    // The returned promise keeps the mutation pending until the refresh is done.
    onSuccess: () => refreshAfter(client, 'folderDeleted', { projectId }),
  })
}

/** The pages that go with a folder: its own, and those of all that lies in it. */
function pathsInFolder(files: ProjectFiles | undefined, id: number): ReadonlySet<string> {
  // If folder 1 holds folder 2, and segment 5 lies in folder 2, the result has the paths of both
  // folders and of segment 5.
  const folderIds = collectSubtreeIds(files?.folders ?? [], [id])
  // A segment outside any folder is looked up as 0, which relies on no folder having that id.
  const segments = files?.segments.filter(({ folder_id }) => folderIds.has(folder_id ?? 0)) ?? []
  return new Set([
    ...[...folderIds].map(folderId => entityPath('folder', folderId)),
    ...segments.map(segment => entityPath('segment', segment.id)),
  ])
}

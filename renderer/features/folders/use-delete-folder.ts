import { withSavesSettled } from '@pages/features/documents/saves/document-saves'
import type { ProjectFiles } from '@pages/foundation/data/files/project-files'
import { invalidateManuscriptQueries } from '@pages/foundation/data/manuscript-queries'
import { markStale } from '@pages/foundation/data/mark-stale'
import { queryKeys } from '@pages/foundation/data/query-keys'
import { invalidateProjectAnalysisQueries } from '@pages/foundation/data/stale-queries'
import { toast } from '@pages/foundation/kit/toast'
import { translate } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useLeavePage } from '@pages/workspace/use-leave-page'
import { collectSubtreeIds } from '@shared/tree/subtree'
import { type QueryClient, useMutation, useQueryClient } from '@tanstack/react-query'

/** Moves a folder to the trash, with all that lies in it. */
export function useDeleteFolder() {
  const client = useQueryClient()
  const leave = useLeavePage()
  const projectId = useOpenProjectId()
  return useMutation({
    mutationKey: ['delete-folder'],
    mutationFn: async (id: number) => {
      const files = client.getQueryData<ProjectFiles>(queryKeys.projectFiles(projectId))
      const paths = pathsInFolder(files, id)
      const deleted = await withSavesSettled(
        () => window.api.deleteFolder(id),
        owner => paths.has(`/${owner.type}s/${owner.id}`),
      )
      return { projectId: deleted?.project_id, paths }
    },
    onSuccess: async ({ projectId, paths }) => {
      const refreshed = refreshAfterFolderDeletion(client, projectId)
      await leave(path => paths.has(path))
      toast.success(translate('sidebar.items.folderDeleted'))
      await refreshed
    },
  })
}

/** The pages that go with a folder: its own, and those of all that lies in it. */
function pathsInFolder(files: ProjectFiles | undefined, id: number): ReadonlySet<string> {
  const folderIds = collectSubtreeIds(files?.folders ?? [], [id])
  const segments = files?.segments.filter(({ folder_id }) => folderIds.has(folder_id ?? 0)) ?? []
  return new Set([
    ...[...folderIds].map(folderId => `/folders/${folderId}`),
    ...segments.map(segment => `/segments/${segment.id}`),
  ])
}

async function refreshAfterFolderDeletion(client: QueryClient, projectId: number | undefined) {
  await markStale(client, [queryKeys.entityDisplay()])
  if (!projectId) return
  await Promise.all([
    invalidateProjectAnalysisQueries(client, projectId),
    invalidateManuscriptQueries(client),
    markStale(client, [
      queryKeys.projectWordFrequency(projectId),
      queryKeys.projectFiles(projectId),
      queryKeys.segmentGraph(),
      queryKeys.trash(projectId),
    ]),
  ])
}

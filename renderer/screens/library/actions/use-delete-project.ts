import { refreshAfter } from '@pages/foundation/data/changes/refresh-after'
import { projectKeys } from '@pages/foundation/data/projects/project-keys'
import { useGoTo } from '@pages/workspace/navigation'
import { useOpenProjectId, useSelectProject } from '@pages/workspace/open-project'
import { pages } from '@pages/workspace/pages/page-table'
import { useMutation, useQueryClient } from '@tanstack/react-query'

/** Deletes a book. The caller asks for confirmation, and reports errors. */
export function useDeleteProject() {
  const client = useQueryClient()
  const openProjectId = useOpenProjectId()
  const selectProject = useSelectProject()
  const goTo = useGoTo()
  return useMutation({
    mutationKey: ['delete-project'],
    mutationFn: (projectId: number) => window.api.deleteProject(projectId),
    onSuccess: async (_answer, projectId) => {
      client.setQueryData<readonly { readonly id: number }[]>(projectKeys.projects(), projects =>
        (projects ?? []).filter(project => project.id !== projectId),
      )
      client.removeQueries({ queryKey: projectKeys.project(projectId), exact: true })
      await refreshAfter(client, 'projectDeleted')
      if (projectId !== openProjectId) return
      await selectProject(null)
      await goTo(pages.overview.path)
    },
  })
}

import { queryKeys } from '@pages/foundation/data/query-keys'
import { useGoTo } from '@pages/workspace/navigation'
import { useOpenProjectId, useSelectProject } from '@pages/workspace/open-project'
import { useMutation, useQueryClient } from '@tanstack/react-query'

/** Deletes a book. Whoever asks the writer first also says when it fails. */
export function useDeleteProject() {
  const client = useQueryClient()
  const openProjectId = useOpenProjectId()
  const selectProject = useSelectProject()
  const goTo = useGoTo()
  return useMutation({
    mutationKey: ['delete-project'],
    mutationFn: (projectId: number) => window.api.deleteProject(projectId),
    onSuccess: async (_answer, projectId) => {
      client.setQueryData<readonly { readonly id: number }[]>(queryKeys.projects(), projects =>
        (projects ?? []).filter(project => project.id !== projectId),
      )
      client.removeQueries({ queryKey: queryKeys.project(projectId), exact: true })
      await client.invalidateQueries({ queryKey: queryKeys.projects() })
      await client.invalidateQueries({ queryKey: queryKeys.projectDirectory() })
      if (projectId !== openProjectId) return
      await selectProject(null)
      await goTo('/overview')
    },
  })
}

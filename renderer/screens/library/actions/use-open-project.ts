import { projectQueryOptions } from '@pages/foundation/data/projects/projects'
import { useGoTo } from '@pages/workspace/navigation'
import { useSelectProject } from '@pages/workspace/open-project'
import { pages } from '@pages/workspace/pages/page-table'
import { useQueryClient } from '@tanstack/react-query'
import { useCallback } from 'react'

export function useOpenProject() {
  const client = useQueryClient()
  const selectProject = useSelectProject()
  const goTo = useGoTo()
  return useCallback(
    async (projectId: number) => {
      // the window would be empty until it is read
      await client.prefetchQuery({ ...projectQueryOptions(projectId), retry: false })
      await selectProject(projectId)
      await goTo(pages.dashboard.path)
    },
    [client, selectProject, goTo],
  )
}

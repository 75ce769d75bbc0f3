import { useGoTo } from '@pages/workspace/navigation'
import { useSelectProject } from '@pages/workspace/open-project'
import { pages } from '@pages/workspace/pages/page-table'
import { useCallback } from 'react'

export function useOpenProject() {
  const selectProject = useSelectProject()
  const goTo = useGoTo()
  return useCallback(
    async (projectId: number) => {
      await selectProject(projectId)
      await goTo(pages.dashboard.path)
    },
    [selectProject, goTo],
  )
}

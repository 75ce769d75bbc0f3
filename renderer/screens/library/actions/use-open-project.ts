import { useGoTo } from '@pages/workspace/navigation'
import { useSelectProject } from '@pages/workspace/open-project'
import { pages } from '@pages/workspace/pages/page-table'

export function useOpenProject() {
  const selectProject = useSelectProject()
  const goTo = useGoTo()
  return async (projectId: number) => {
    await selectProject(projectId)
    await goTo(pages.dashboard.path)
  }
}

import { projectKeys } from '@pages/foundation/data/projects/project-keys'
import { useProjects, useUpdateProject } from '@pages/foundation/data/projects/projects'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { pages } from '@pages/workspace/pages/page-table'
import { tabTitleForRoute } from '@pages/workspace/tabs/route-title'
import { withoutPages } from '@pages/workspace/tabs/tab-changes'
import { workspaceTabsAtom } from '@pages/workspace/tabs/tab-store'
import {
  type FeatureModuleId,
  isModuleRoute,
  resolveProjectFeatureFlags,
} from '@shared/preferences/feature-modules'
import { useQueryClient } from '@tanstack/react-query'
import { useRouter } from '@tanstack/react-router'
import { useSetAtom } from 'jotai'

export function useModuleSwitches() {
  const client = useQueryClient()
  const project = useProjects(useOpenProjectId()).data?.projects
  const { mutateAsync: updateProject, isPending } = useUpdateProject()
  const leaveModule = useLeaveModule()
  const flags = resolveProjectFeatureFlags(project?.feature_flags)

  const switchModule = async (moduleId: FeatureModuleId, isOn: boolean) => {
    if (!project) return
    // Only the flags: the rest of the cached project may be older than what is stored.
    const feature_flags = { ...flags, [moduleId]: isOn }
    const stored = await updateProject({ id: project.id, feature_flags })
    // The next switch builds on these flags, and may come before the refetch.
    client.setQueryData(projectKeys.project(project.id), stored)
    if (!isOn) await leaveModule(moduleId)
  }
  return {
    projectId: project?.id,
    flags,
    isDisabled: !project || isPending,
    switchModule: (moduleId: FeatureModuleId, isOn: boolean) =>
      attempt(() => switchModule(moduleId, isOn)),
  }
}

/** Sends every tab and pane that shows a page of the module to the library. */
function useLeaveModule() {
  const router = useRouter()
  const changeTabs = useSetAtom(workspaceTabsAtom)
  return async (moduleId: FeatureModuleId) => {
    const isGone = (path: string) => isModuleRoute(moduleId, path)
    const url = pages.overview.path
    if (isGone(router.state.location.pathname)) await router.navigate({ to: url })
    changeTabs(tabs => withoutPages(tabs, isGone, { url, name: tabTitleForRoute(url) }))
  }
}

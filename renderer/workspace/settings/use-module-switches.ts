import { projectKeys } from '@pages/foundation/data/projects/project-keys'
import { useProjects, useUpdateProject } from '@pages/foundation/data/projects/projects'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import {
  type FeatureModuleId,
  resolveProjectFeatureFlags,
} from '@shared/preferences/feature-modules'
import { useQueryClient } from '@tanstack/react-query'
import { useOpenProjectId } from '../open-project'

export function useModuleSwitches() {
  const client = useQueryClient()
  const project = useProjects(useOpenProjectId()).data?.projects
  const { mutateAsync: updateProject, isPending } = useUpdateProject()
  const flags = resolveProjectFeatureFlags(project?.feature_flags)

  const switchModule = async (moduleId: FeatureModuleId, isOn: boolean) => {
    if (!project) return
    // Only the flags: the rest of the cached project may be older than what is stored.
    const feature_flags = { ...flags, [moduleId]: isOn }
    const stored = await updateProject({ id: project.id, feature_flags })
    // The next switch builds on these flags, and may come before the refetch.
    client.setQueryData(projectKeys.project(project.id), stored)
  }
  return {
    projectId: project?.id,
    flags,
    isDisabled: !project || isPending,
    switchModule: (moduleId: FeatureModuleId, isOn: boolean) =>
      attempt(() => switchModule(moduleId, isOn)),
  }
}

import { type ProjectChanges, useUpdateProject } from '@pages/foundation/data/projects/projects'
import type { WindowApi } from '@pages/foundation/data/window-api'
import { attempt } from '@pages/foundation/kit/popups/report-failure'
import { useTranslation } from '@pages/foundation/texts/translate'

export type Project = Awaited<ReturnType<WindowApi['getProjectById']>>['projects']

/** Sends only the changed fields, so an outdated copy overwrites nothing. Resolves to whether they were stored. */
export function useSaveProject(id: number) {
  const { t } = useTranslation()
  const { mutateAsync } = useUpdateProject()
  return (fields: Omit<ProjectChanges, 'id'>) =>
    attempt(() => mutateAsync({ id, ...fields }), t('dashboard.goal.saveFailed'))
}

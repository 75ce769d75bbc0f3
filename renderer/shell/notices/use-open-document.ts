/*
 * Gives a component a callback that shows a document, switching the open project beforehand when
 * the document belongs to another one.
 */
import { useGoTo } from '@pages/workspace/navigation'
import { useOpenProjectId, useSelectProject } from '@pages/workspace/open-project'
import { buildEntityHref } from '@shared/content/entity-href'
import type { DocumentKind } from '@shared/content/rich-content'

type DocumentPlace = {
  readonly projectId: number | null
  readonly type: DocumentKind
  readonly id: number
  readonly branchId?: number | null
}

/** Opens a document of any project; that project becomes the open one first. */
export function useOpenDocument() {
  const openProjectId = useOpenProjectId()
  const selectProject = useSelectProject()
  const goTo = useGoTo()
  return async ({ projectId, type, id, branchId }: DocumentPlace) => {
    // A null projectId, or the one already open, skips the switch. Otherwise it is awaited, so
    // navigation starts only after selectProject has finished.
    if (projectId !== null && projectId !== openProjectId) await selectProject(projectId)
    await goTo(buildEntityHref(type, id), { branchId })
  }
}

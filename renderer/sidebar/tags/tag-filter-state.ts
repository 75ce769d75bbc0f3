import type { TagLogic } from '@pages/features/tags/tag'
import { useProjectLabels } from '@pages/foundation/data/labels/project-labels'
import { atom, useAtomValue } from 'jotai'

export const sidebarTagFilterIdsAtom = atom<readonly number[]>([])
export const sidebarTagFilterLogicAtom = atom<TagLogic>('OR')

/** The tags that the sidebar is filtered by. Deleted ones and those of another project don't count. */
export function useSidebarFilterTags(projectId: number | null) {
  const ids = useAtomValue(sidebarTagFilterIdsAtom)
  const { data: labels = [] } = useProjectLabels(projectId)
  return labels.filter(({ id }) => ids.includes(id))
}

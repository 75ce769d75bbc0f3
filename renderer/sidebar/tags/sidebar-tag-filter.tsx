import { TagFilter } from '@pages/features/tags/tag-filter'
import { useProjectLabels } from '@pages/foundation/data/labels/project-labels'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useOpenProjectId } from '@pages/workspace/open-project'
import { useAtom, useSetAtom } from 'jotai'
import {
  sidebarTagFilterIdsAtom,
  sidebarTagFilterLogicAtom,
  useSidebarFilterTags,
} from './tag-filter-state'

export function SidebarTagFilter() {
  const { t } = useTranslation()
  const projectId = useOpenProjectId()
  const { data: labels = [] } = useProjectLabels(projectId)
  const chosen = useSidebarFilterTags(projectId)
  const setIds = useSetAtom(sidebarTagFilterIdsAtom)
  const [logic, setLogic] = useAtom(sidebarTagFilterLogicAtom)
  return (
    <TagFilter
      triggerMode="icon"
      tooltip={t('tooltips.sidebar.filterOnTags')}
      availableLabels={labels}
      allowedScopes={['unscoped', 'segment', 'concept']}
      selectedTagIds={chosen.map(({ id }) => id)}
      logicalOperator={logic}
      onSelectionChange={setIds}
      onLogicalOperatorChange={setLogic}
    />
  )
}

import Copy01Icon from '@hugeicons/core-free-icons/Copy01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import { DropdownMenuItem } from '@pages/foundation/kit/menus/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useDuplicateProject } from './use-duplicate-project'

export function DuplicateProjectItem({ projectId }: { projectId: number }) {
  const { t } = useTranslation()
  const { duplicate, isDuplicating } = useDuplicateProject()
  return (
    <DropdownMenuItem
      disabled={isDuplicating}
      onClick={event => {
        event.stopPropagation()
        duplicate(projectId)
      }}
    >
      <HugeiconsIcon icon={Copy01Icon} size={16} aria-hidden="true" />
      {t('projectCard.duplicate')}
    </DropdownMenuItem>
  )
}

import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { SidebarDefaultsMenuEntry } from '@pages/features/concepts/customisation/sidebar-defaults-menu-entry'
import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { Button } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/dropdown-menu'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { DeleteProjectDialog } from '../actions/delete-project-dialog'
import { DuplicateProjectItem } from '../actions/duplicate-project-item'

export function ProjectOptionsMenu({ project }: { project: LibraryProject }) {
  const { t } = useTranslation()
  const [isAsking, setAsking] = useState(false)
  const { id, name } = project
  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger
          render={<Button variant="outline" size="iconSm" />}
          aria-label={t('projectCard.optionsForProject', { name })}
        >
          <HugeiconsIcon icon={MoreHorizontalIcon} size={16} aria-hidden="true" />
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          <DuplicateProjectItem projectId={id} />
          <SidebarDefaultsMenuEntry projectId={id} scope={{ kind: 'project' }} />
          <DropdownMenuSeparator />
          <DropdownMenuItem variant="destructive" onClick={() => setAsking(true)}>
            <HugeiconsIcon icon={Delete02Icon} size={16} aria-hidden="true" />
            {t('common.delete')}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <DeleteProjectDialog project={project} open={isAsking} onClose={() => setAsking(false)} />
    </>
  )
}

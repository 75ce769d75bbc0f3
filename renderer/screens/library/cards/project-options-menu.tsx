/*
 * Gives a project card its options button, with entries to duplicate the project, set its sidebar
 * defaults and delete it. The card first gets a plain button, and the full menu with its state and
 * delete dialog is passed to `MadeOnPress` as `made`. Deletion takes two steps: the menu entry
 * only raises a flag, and the dialog opens from that flag.
 */
import Delete02Icon from '@hugeicons/core-free-icons/Delete02Icon'
import MoreHorizontalIcon from '@hugeicons/core-free-icons/MoreHorizontalIcon'
import { HugeiconsIcon } from '@hugeicons/react'
import { SidebarDefaultsMenuEntry } from '@pages/features/concepts/customisation/sidebar-defaults-menu-entry'
import type { LibraryProject } from '@pages/foundation/data/library/project-lists'
import { buttonVariants } from '@pages/foundation/kit/button'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@pages/foundation/kit/menus/dropdown-menu'
import { MadeOnPress } from '@pages/foundation/kit/popups/made-on-press'
import { useTranslation } from '@pages/foundation/texts/translate'
import { useState } from 'react'
import { DeleteProjectDialog } from '../actions/delete-project-dialog'
import { DuplicateProjectItem } from '../actions/duplicate-project-item'

type ProjectOptionsMenuProps = { readonly project: LibraryProject }

/**
 * Used by the plain button and by the trigger of the menu, so that the two look alike.
 */
const BUTTON_CLASS = buttonVariants({ variant: 'outline', size: 'iconSm' })
const dots = <HugeiconsIcon icon={MoreHorizontalIcon} size={16} aria-hidden="true" />

export function ProjectOptionsMenu({ project }: ProjectOptionsMenuProps) {
  const { t } = useTranslation()
  // Holds the project's name, so that a screen reader can tell the buttons of several cards apart.
  const label = t('projectCard.optionsForProject', { name: project.name })
  return (
    <MadeOnPress
      className={BUTTON_CLASS}
      aria-label={label}
      aria-haspopup="menu"
      made={<UsedMenu project={project} label={label} />}
    >
      {dots}
    </MadeOnPress>
  )
}

/**
 * Gets the label from `ProjectOptionsMenu`, which keeps the accessible name the same on both
 * buttons.
 */
function UsedMenu({ project, label }: ProjectOptionsMenuProps & { readonly label: string }) {
  const { t } = useTranslation()
  // Kept beside the menu, not in its content: the dialog is a sibling of `DropdownMenu` and so
  // does not depend on the menu content staying mounted.
  const [isAsking, setAsking] = useState(false)
  return (
    <>
      <DropdownMenu>
        <DropdownMenuTrigger className={BUTTON_CLASS} aria-label={label}>
          {dots}
        </DropdownMenuTrigger>
        <DropdownMenuContent align="end">
          <DuplicateProjectItem projectId={project.id} />
          <SidebarDefaultsMenuEntry projectId={project.id} scope={{ kind: 'project' }} />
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

import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import FolderOpenIcon from '@hugeicons/core-free-icons/FolderOpenIcon'
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import KanbanIcon from '@hugeicons/core-free-icons/KanbanIcon'
import StickyNote02Icon from '@hugeicons/core-free-icons/StickyNote02Icon'
import Tag01Icon from '@hugeicons/core-free-icons/Tag01Icon'
import ToyBrickIcon from '@hugeicons/core-free-icons/ToyBrickIcon'
import type { IconSvgElement } from '@hugeicons/react'
import type { LabelScope } from '@shared/labels/label-scopes'

export const scopeIcons: Readonly<Record<LabelScope, IconSvgElement>> = {
  unscoped: Tag01Icon,
  segment: File02Icon,
  image: Image01Icon,
  concept: CubeIcon,
  note: StickyNote02Icon,
  kanban: KanbanIcon,
  folder: FolderOpenIcon,
  block: ToyBrickIcon,
}

/*
 * Picks the icon for one row of the trash. Concepts and relationship types may carry an icon in
 * their stored meta, which wins; everything else falls back to a fixed icon per kind.
 */
import CubeIcon from '@hugeicons/core-free-icons/CubeIcon'
import File02Icon from '@hugeicons/core-free-icons/File02Icon'
import Folder01Icon from '@hugeicons/core-free-icons/Folder01Icon'
import Tag01Icon from '@hugeicons/core-free-icons/Tag01Icon'
import { HugeiconsIcon } from '@hugeicons/react'
import type { DeletedItem } from '@pages/foundation/data/trash/use-trash'
import { IconDisplay } from '@pages/foundation/icons/icon-display'

/**
 * The satisfies clause makes a new kind of deleted item a type error until it has an icon here.
 */
const kindIcons = {
  segment: File02Icon,
  note: File02Icon,
  concept: CubeIcon,
  type: Folder01Icon,
  relationshipType: Folder01Icon,
  folder: Folder01Icon,
  label: Tag01Icon,
} satisfies Record<DeletedItem['type'], unknown>

/** The icon of what was thrown away: its own kind's, or that of its type. */
export function DeletedItemIcon({ item: { type, meta } }: { readonly item: DeletedItem }) {
  // The two kinds keep the icon under different keys: a concept has that of its type in type_icon,
  // a relationship type its own in icon.
  const own =
    type === 'concept' ? meta?.type_icon : type === 'relationshipType' ? meta?.icon : undefined
  // Meta is checked at run time, so a missing, empty or non-string value falls through to the icon
  // of the kind.
  if (typeof own === 'string' && own) return <IconDisplay icon={own} size={16} />
  return <HugeiconsIcon icon={kindIcons[type]} size={16} strokeWidth={1.5} aria-hidden="true" />
}

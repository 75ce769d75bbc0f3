/*
 * Gives each section of the concept sidebar the translation key of its label and its icon.
 */
import Image01Icon from '@hugeicons/core-free-icons/Image01Icon'
import LeftToRightListBulletIcon from '@hugeicons/core-free-icons/LeftToRightListBulletIcon'
import PathfinderIntersectIcon from '@hugeicons/core-free-icons/PathfinderIntersectIcon'
import Share08Icon from '@hugeicons/core-free-icons/Share08Icon'
import TextFontIcon from '@hugeicons/core-free-icons/TextFontIcon'
import type { ConceptSidebarSection } from '@shared/concepts/sidebar-visibility'

/**
 * A section added to ConceptSidebarSection without an entry here fails to compile, while the
 * labels keep their literal types instead of widening to string.
 */
export const conceptSections = {
  image: { label: 'common.image', icon: Image01Icon },
  names: { label: 'common.shared.aliases', icon: TextFontIcon },
  type: { label: 'common.type', icon: PathfinderIntersectIcon },
  attributes: { label: 'common.shared.attributes', icon: LeftToRightListBulletIcon },
  connections: { label: 'common.shared.connections', icon: Share08Icon },
} as const satisfies Record<ConceptSidebarSection, object>

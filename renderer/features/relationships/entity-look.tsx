/*
 * Reduces concepts and segments to one common look, so that the icon and name components can draw
 * either. An end of a relationship is converted to that look first; the components then derive
 * their colours from it and from the surface they lie on.
 */
import { ConceptIcon } from '@pages/foundation/concepts/concept-icon'
import { conceptColorStyle } from '@pages/foundation/concepts/concept-style'
import type { RelationshipEnd } from '@pages/foundation/data/relationships/relationships'
import type { DocumentOwner } from '@shared/documents/document-owner'

/** What a concept or segment is drawn with. A segment has the colour of its folder or page as `typeColor`. */
export type EntityLook = DocumentOwner & {
  readonly name: string
  readonly icon?: string | null
  readonly color?: string | null
  readonly typeColor?: string | null
  readonly typeId?: number | null
}

/**
 * An empty icon string falls back to the concept type's icon, whereas a folder colour gives way to
 * the segment's own background only when it is null or undefined.
 */
export const lookOfEnd = (end: RelationshipEnd): EntityLook => ({
  type: end.type,
  id: end.id,
  name: end.name,
  icon: end.icon || end.conceptType?.icon,
  color: end.color,
  typeColor:
    end.type === 'concept'
      ? end.conceptType?.color
      : (end.folderColor ?? end.editor_background_color),
  typeId: end.conceptType?.id,
})

export const SEGMENT_ICON = 'File02Icon'

type Props = { readonly entity: EntityLook; readonly surface: string }

/**
 * A segment gets the fixed icon even if its look carries another. The entity's own colour affects
 * the name, not the icon.
 */
export const EntityIcon = ({ entity, surface, size = 14 }: Props & { readonly size?: number }) => (
  <ConceptIcon
    icon={entity.type === 'segment' ? SEGMENT_ICON : entity.icon}
    type={{ color: entity.typeColor }}
    surface={surface}
    size={size}
  />
)

export const EntityName = ({ entity, surface }: Props) => (
  <span className="truncate" style={conceptColorStyle(entity.color, entity.typeColor, surface)}>
    {entity.name}
  </span>
)

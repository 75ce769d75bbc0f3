import { Icon } from '../icons/icon'
import { colorForSurface } from './concept-style'

export const DEFAULT_CONCEPT_ICON = 'CubeIcon'

type Text = string | null | undefined

export const resolveConceptIconName = (icon: Text, typeIcon: Text) =>
  icon?.trim() || typeIcon?.trim() || DEFAULT_CONCEPT_ICON

type Props = {
  /** The concept's own icon. Leave it out to draw a type. */
  readonly icon?: Text
  readonly type: { readonly icon?: Text; readonly color?: Text } | null | undefined
  /** From `useSurface`. */
  readonly surface: string
  readonly size?: number
}

/** A concept's icon, else its type's, in the colour of the type. */
export const ConceptIcon = ({ icon, type, surface, size = 16 }: Props) => (
  <Icon
    name={resolveConceptIconName(icon, type?.icon)}
    size={size}
    strokeWidth={1.5}
    style={{ color: colorForSurface(type?.color, surface) }}
  />
)

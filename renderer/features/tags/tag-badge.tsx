import { mergeClassNames } from '@pages/foundation/kit/class-names'
import { DEFAULT_LABEL_COLOR } from '@shared/labels/label-record'
import type { ComponentProps, CSSProperties } from 'react'
import type { Tag } from './tag'
import './tags.css'

type TagLook = Pick<Tag, 'name' | 'color'>

/** The style sheet mixes `--chip` with the surface's text colour, so it reads on paper and slate. */
const tinted = (color: string | null) =>
  ({ '--chip': color || DEFAULT_LABEL_COLOR }) as CSSProperties

type TagBadgeProps = Omit<ComponentProps<'span'>, 'color'> &
  TagLook & { readonly additionalCount?: number }

export const TagBadge = ({
  name,
  color,
  additionalCount = 0,
  className,
  ...props
}: TagBadgeProps) => (
  <span
    title={name}
    className={mergeClassNames('chip tag-badge', className)}
    style={tinted(color)}
    data-more={additionalCount || undefined}
    {...props}
  >
    <span>{name}</span>
  </span>
)

export const TagSquare = ({ name, color }: TagLook) => (
  <span title={name} className="tag-square" style={tinted(color)} />
)

export const TagDot = ({ color }: Pick<Tag, 'color'>) => (
  <span className="tag-dot" style={tinted(color)} />
)

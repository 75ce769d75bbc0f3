import type { CSSProperties } from 'react'
import { mergeClassNames } from '../class-names'

type DropIndicatorProps = {
  readonly visible: boolean
  readonly className?: string
  readonly style?: CSSProperties
}

/** The line where something that is dragged will land. */
export const DropIndicator = ({ visible, className, style }: DropIndicatorProps) => (
  <span
    aria-hidden="true"
    className={mergeClassNames('drop-indicator', className)}
    data-visible={visible || undefined}
    style={style}
  />
)

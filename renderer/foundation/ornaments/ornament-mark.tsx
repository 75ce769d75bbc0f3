import type { CSSProperties } from 'react'
import { Icon } from '../icons/icon'

interface OrnamentMarkProps {
  /** Null draws the sign for no mark. */
  mark: string | null
  size: number
  className?: string
  style?: CSSProperties
}

/** Large marks get thinner lines, so that they stay as light as the text around them. */
export const markStrokeWidth = (size: number) => (1.25 * 24) / Math.max(size, 20)

/** The mark of a divider. Its place is there before its drawing is. */
export const OrnamentMark = ({ mark, size, className, style }: OrnamentMarkProps) => (
  <span
    aria-hidden="true"
    className={className}
    style={{ display: 'inline-block', flex: 'none', width: size, height: size, ...style }}
  >
    <Icon name={mark ?? 'UnavailableIcon'} size={size} strokeWidth={markStrokeWidth(size)} />
  </span>
)

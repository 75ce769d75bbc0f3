import type { CSSProperties } from 'react'
import type { IconSet } from './icon-drawings'

export type IconOptions = {
  /** Pixels, or a CSS length. */
  readonly size?: number | string
  readonly color?: string
  readonly className?: string
  readonly style?: CSSProperties
  /** Only for icons that are drawn with lines. */
  readonly strokeWidth?: number
}

export const DEFAULT_ICON_SIZE = 24

/** The colour that an icon is asked to have, by whichever way. */
export function resolveIconColor({ color, style }: IconOptions): string | undefined {
  const { color: own, stroke, fill } = style ?? {}
  return color ?? own ?? [stroke, fill].find(value => typeof value === 'string')
}

const lines = (strokeWidth: number) => ({
  viewBox: '0 0 24 24',
  fill: 'none',
  stroke: 'currentColor',
  strokeWidth,
})

/** The SVG attributes with which a set's icons are drawn. */
export function frameOf(set: IconSet, { strokeWidth }: IconOptions) {
  switch (set) {
    case 'outline':
      return {
        ...lines(strokeWidth ?? 2),
        strokeLinecap: 'round',
        strokeLinejoin: 'round',
      } as const
    case 'interface':
      return lines(strokeWidth ?? 1.5)
    case 'weighted':
      return { viewBox: '0 0 256 256', fill: 'currentColor' }
    case 'game':
      return { viewBox: '0 0 512 512' }
  }
}

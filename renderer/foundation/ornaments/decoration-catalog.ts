import type { RichContentAttributes } from '@shared/content/rich-content'
import { clamp } from '@shared/utils/clamp'
import { oneOf } from '@shared/utils/one-of'

export type DecorationEntry = {
  /** What documents store as `decorationId`. */
  readonly id: string
  /** The drawing in black, at its own size. */
  readonly svg: string
  /** Width over height. */
  readonly aspectRatio: number
}

export const MIN_DECORATION_RATIO = 0.1

/** Of the text column's width. */
const DECORATION_SIZE_RATIOS = { small: 0.25, medium: 0.45, large: 0.7 } as const
const SIZES = Object.keys(DECORATION_SIZE_RATIOS) as (keyof typeof DECORATION_SIZE_RATIOS)[]

export const normalizeDecorationSize = (size: unknown) => oneOf(SIZES, size) ?? 'medium'

const drawings = import.meta.glob<string>('./generated/*.svg', {
  query: '?raw',
  import: 'default',
  eager: true,
})

export const DecorationCatalog: readonly DecorationEntry[] = Object.entries(drawings)
  .map(([path, svg]) => {
    const [, width, height] = /viewBox="0 0 (\S+) (\S+)"/.exec(svg) ?? []
    return {
      id: path.replace(/^.*\/|\.svg$/g, ''),
      svg,
      aspectRatio: Number(width) / Number(height) || 1,
    }
  })
  .sort((a, b) => a.id.localeCompare(b.id, 'en'))

export const findDecoration = (id: unknown) => DecorationCatalog.find(entry => entry.id === id)

/** The share of the text column. A width in percent wins over the named size. */
export function resolveDecorationWidthRatio(size: unknown, width: unknown): number {
  const percent =
    typeof width === 'string' && width.endsWith('%') ? Number.parseFloat(width) : Number.NaN
  if (Number.isFinite(percent)) return clamp(percent / 100, MIN_DECORATION_RATIO, 1)
  return DECORATION_SIZE_RATIOS[normalizeDecorationSize(size)]
}

/** Undefined for an ornament that the catalogue does not hold. */
export function resolveDecorationGeometry({ decorationId, size, width }: RichContentAttributes) {
  const entry = findDecoration(decorationId)
  return (
    entry && {
      entry,
      widthRatio: resolveDecorationWidthRatio(size, width),
      aspectRatio: entry.aspectRatio,
    }
  )
}

/** The drawing in the colour of the text around it, filling the box that it is put in. */
export const decorationSvgMarkup = ({ svg }: DecorationEntry) =>
  svg
    .replaceAll('fill="black"', 'fill="currentColor"')
    .replace('<svg', '<svg aria-hidden="true" style="width:100%;height:100%;display:block"')

import { clamp } from '../utils/clamp'
import type { RichContentAttributes } from './rich-content'

/** The editor fills every row up to the widest, so one huge span makes as many cells in each row. */
const MAX_SPANS = { colspan: 64, rowspan: 1000 } as const

export const boundedSpan = (name: keyof typeof MAX_SPANS, value: unknown): number =>
  clamp(Number.parseInt(String(value), 10) || 1, 1, MAX_SPANS[name])

export const isTableCellType = (type: unknown) => type === 'tableCell' || type === 'tableHeader'

/** Returns the same object when both spans are in range. */
export function withBoundedSpans(attributes: RichContentAttributes): RichContentAttributes {
  const { colspan = 1, rowspan = 1 } = attributes
  const spans = {
    colspan: boundedSpan('colspan', colspan),
    rowspan: boundedSpan('rowspan', rowspan),
  }
  if (spans.colspan === colspan && spans.rowspan === rowspan) return attributes
  return { ...attributes, ...spans, colwidth: null }
}

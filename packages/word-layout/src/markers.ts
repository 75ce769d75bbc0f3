import type { LayoutBlock, LayoutItem } from './model'

export const marker = (name: string): LayoutItem => ({ type: 'marker', name })

const itemsOf = (block: LayoutBlock): readonly LayoutItem[] =>
  block.type === 'paragraph'
    ? block.items
    : [
        ...(block.anchored ?? []),
        ...block.rows.flatMap(row => row.cells.flatMap(cell => cell.blocks.flatMap(itemsOf))),
      ]

/** The marker items of blocks, those in table cells included. */
export const markersIn = (blocks: readonly LayoutBlock[]) =>
  blocks.flatMap(itemsOf).filter(item => item.type === 'marker')

/** Puts items at the start of a paragraph, or anchors them before a table. */
export function withLeadingItems(block: LayoutBlock, items: readonly LayoutItem[]): LayoutBlock {
  if (items.length === 0) return block
  return block.type === 'paragraph'
    ? { ...block, items: [...items, ...block.items] }
    : { ...block, anchored: [...items, ...(block.anchored ?? [])] }
}

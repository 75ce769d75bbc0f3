import { isLastChild, lineageOf, type TreeRow } from './tree-rows'

export type TreeLine<Item> = {
  readonly level: number
  /** Whose children the line joins. */
  readonly parent: TreeRow<Item> | null
  /** "path" leads to the open row below, "turn" only down to where this row branches off. */
  readonly kind: 'plain' | 'path' | 'turn'
}

/** The vertical lines that run past a row, each at the level of the children that it joins. */
export function linesBeside<Item>(
  row: TreeRow<Item>,
  active: TreeRow<Item> | undefined,
): readonly TreeLine<Item>[] {
  const activeLineage = lineageOf(active ?? null)
  return lineageOf(row).flatMap((ancestor, level): TreeLine<Item>[] => {
    const { parent } = ancestor
    const onPath = activeLineage[level]
    const isSibling = onPath !== undefined && onPath.parent === parent
    if (isSibling && ancestor.index < onPath.index) return [{ level, parent, kind: 'path' }]
    const line = isLastChild(ancestor) ? [] : [{ level, parent, kind: 'plain' as const }]
    return isSibling && ancestor === onPath && ancestor === row
      ? [...line, { level, parent, kind: 'turn' }]
      : line
  })
}

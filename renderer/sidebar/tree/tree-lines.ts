import { isLastChild, lineageOf, type TreeRow } from './tree-rows'

export type TreeLine<Item> = {
  readonly level: number
  /** Whose children the line joins. */
  readonly parent: TreeRow<Item> | null
  /** "path" leads to the open row below, "turn" only down to where this row branches off. */
  readonly kind: 'plain' | 'path' | 'turn'
}

/**
 * The part of the path to the open page that a row shows: the row is on it, the path passes at some level, or
 * neither. A primitive value, so that opening another page only rerenders rows for which it changes.
 */
export type PathShare = 'open' | 'above-open' | number | null

export function shareOfPath<Item>(row: TreeRow<Item>, path: readonly TreeRow<Item>[]): PathShare {
  if (path[row.level] === row) return path.at(-1) === row ? 'open' : 'above-open'
  const passed = lineageOf(row).find(({ level, parent, index }) => {
    const onPath = path[level]
    return onPath?.parent === parent && index < onPath.index
  })
  return passed?.level ?? null
}

export const liesOnPath = (share: PathShare) => share === 'open' || share === 'above-open'

/** The vertical lines that run past a row, each at the level of the children that it joins. */
export function linesBeside<Item>(row: TreeRow<Item>, share: PathShare): readonly TreeLine<Item>[] {
  const lines = lineageOf(row).flatMap((ancestor, level): TreeLine<Item>[] => {
    const { parent } = ancestor
    if (level === share) return [{ level, parent, kind: 'path' }]
    return isLastChild(ancestor) ? [] : [{ level, parent, kind: 'plain' }]
  })
  const { level, parent } = row
  return liesOnPath(share) ? [...lines, { level, parent, kind: 'turn' }] : lines
}

import { treeLineStyle, treeLineX } from '@pages/foundation/kit/sidebar/row-geometry'
import { TreeConnector } from '@pages/foundation/kit/sidebar/sidebar-tree'
import type { CSSProperties, ReactNode } from 'react'
import { liesOnPath, linesBeside, type PathShare, type TreeLine } from './tree-lines'
import { isLastChild, type TreeRow } from './tree-rows'

/** The lines that join the children of one parent: at rest, and where they lead to the open page. */
export type LineColors = { readonly plain: string; readonly path: string }

type TreeBranchProps<Item> = {
  readonly row: TreeRow<Item>
  readonly pathShare: PathShare
  readonly colorsOf: (parent: TreeRow<Item> | null) => LineColors
  /** The colour of the row's icon, at which the highlighted line ends. */
  readonly iconColor: string
  readonly children: ReactNode
}

/** Draws the lines of a tree beside one of its rows. */
export function TreeBranch<Item>({
  row,
  pathShare,
  colorsOf,
  iconColor,
  children,
}: TreeBranchProps<Item>) {
  const isOnPath = liesOnPath(pathShare)
  const { plain, path } = colorsOf(row.parent)
  const style = {
    ...treeLineStyle(row.level),
    '--tree-base-color': plain,
    ...(isOnPath && { '--tree-path-color': path, '--tree-end-color': iconColor }),
    ...drawLines(linesBeside(row, pathShare), colorsOf),
  } as CSSProperties
  return (
    <div
      role="none"
      className="sidebar-tree-child tree-branch"
      data-tree-active={isOnPath || undefined}
      data-last={isLastChild(row) || undefined}
      style={style}
    >
      {isOnPath && <TreeConnector isLast={isLastChild(row)} />}
      {children}
    </div>
  )
}

/** All lines as one background: long trees have thousands of them. The first lies on top. */
function drawLines<Item>(
  lines: readonly TreeLine<Item>[],
  colorsOf: TreeBranchProps<Item>['colorsOf'],
): CSSProperties {
  const topFirst = lines.toReversed()
  const colors = topFirst.map(
    ({ parent, kind }) => colorsOf(parent)[kind === 'plain' ? kind : 'path'],
  )
  return {
    '--tree-lines': colors.map(color => `linear-gradient(${color} 0 0)`).join(),
    backgroundPosition: topFirst.map(({ level }) => `${treeLineX(level)}px 0`).join(),
    backgroundSize: topFirst
      .map(({ kind }) => (kind === 'turn' ? '1px var(--tree-turn-height)' : '1px 100%'))
      .join(),
  } as CSSProperties
}

import { treeLineStyle } from '@pages/foundation/kit/sidebar/row-geometry'
import { SidebarTreeChild } from '@pages/foundation/kit/sidebar/sidebar-tree'
import type { CSSProperties, ReactNode } from 'react'
import { linesBeside } from './tree-lines'
import { isLastChild, lineageOf, type TreeRow } from './tree-rows'

type TreeBranchProps<Item> = {
  readonly row: TreeRow<Item>
  /** The row of the open page, when it shows. */
  readonly active: TreeRow<Item> | undefined
  /** What the lines of a parent's children look like. */
  readonly lineStyle: (parent: TreeRow<Item> | null) => CSSProperties
  readonly children: ReactNode
}

/** Draws the lines of a tree beside one of its rows. */
export function TreeBranch<Item>({ row, active, lineStyle, children }: TreeBranchProps<Item>) {
  const isOnPath = lineageOf(active ?? null).includes(row)
  return (
    <SidebarTreeChild
      role="none"
      isLast={isLastChild(row)}
      data-tree-active={isOnPath || undefined}
      style={{ ...treeLineStyle(row.level), ...lineStyle(row.parent) }}
    >
      {linesBeside(row, active).map(({ level, parent, kind }) => (
        <span
          key={`${level} ${kind}`}
          className="tree-line"
          data-kind={kind}
          style={{ ...treeLineStyle(level), ...lineStyle(parent) }}
        />
      ))}
      {children}
    </SidebarTreeChild>
  )
}

import type { CSSProperties } from 'react'

export type SidebarRowVariant = 'item' | 'folder' | 'section' | 'nav'

const LEVEL_INDENT = 19
const TREE_LINE_X = 16

/** Where the text of a row begins at the top level. */
export const SIDEBAR_ROW_BASE_INSET: Record<SidebarRowVariant, number> = {
  item: 28,
  folder: 28,
  section: 8,
  nav: 8,
}

export const sidebarRowInset = (variant: SidebarRowVariant, level: number) =>
  SIDEBAR_ROW_BASE_INSET[variant] + LEVEL_INDENT * level

/** The x position, in pixels, of the line that connects the children of a row at `depth`. */
export const treeLineX = (depth: number) => TREE_LINE_X + LEVEL_INDENT * depth

export const treeLineStyle = (depth: number) =>
  ({ '--tree-line-x': `${treeLineX(depth)}px` }) as CSSProperties

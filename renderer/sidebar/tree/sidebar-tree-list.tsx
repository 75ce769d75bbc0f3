import type { ComponentProps } from 'react'
import { Fragment } from 'react'
import { SidebarVirtualTree } from './sidebar-virtual-tree'

/** So many rows are no work for a page; only a longer list is drawn in part. */
const LONGEST_WHOLE_LIST = 40

/** The rows of a tree: all of them, or of a long tree those in view. */
export function SidebarTreeList<Item>(props: ComponentProps<typeof SidebarVirtualTree<Item>>) {
  const { items, getKey, renderItem } = props
  if (items.length > LONGEST_WHOLE_LIST) return <SidebarVirtualTree {...props} />
  return items.map((item, index) => (
    <Fragment key={getKey(item)}>{renderItem(item, index)}</Fragment>
  ))
}

import { type RowsInView, useRowsInView } from '@pages/foundation/kit/scrolling/use-rows-in-view'
import type { ReactNode } from 'react'

type SidebarVirtualTreeProps<Item> = RowsInView<Item> & {
  readonly renderItem: (item: Item, index: number) => ReactNode
}

/** The rows of a tree. A separate component, so that scrolling doesn't rerender the tree. */
export function SidebarVirtualTree<Item>({ renderItem, ...props }: SidebarVirtualTreeProps<Item>) {
  const { list, rows } = useRowsInView<Item, HTMLDivElement>(props)
  return (
    <div {...list} role="none">
      {rows.map(({ key, index, item, measured }) => (
        <div key={key} {...measured} role="none">
          {renderItem(item, index)}
        </div>
      ))}
    </div>
  )
}
